import type { Back } from './back.types'
import { addBackHandler, pressBack } from './backHandlers'
import { hideKeyboard, isKeyboardShown } from './keyboard.web'

export { closeWhatLiesOnTop } from './backHandlers'

let listening = false

export const onBack: Back['onBack'] = (handler, place) => {
  if (!listening) {
    listening = true
    // Text fields keep their keys to themselves, so this listens before them.
    const listen = (event: KeyboardEvent) => {
      // While a word is being put together the key belongs to the keyboard's own window.
      if (event.key !== 'Escape' || event.isComposing) return
      // As on a phone, the first press only puts the keyboard away.
      if (isKeyboardShown()) hideKeyboard()
      else if (!pressBack()) return
      event.preventDefault()
    }
    window.addEventListener('keydown', listen, { capture: true })
  }
  return addBackHandler(handler, place)
}

/** Here the key reaches the app in any case. */
export const backInWindow: Back['backInWindow'] = () => {}
