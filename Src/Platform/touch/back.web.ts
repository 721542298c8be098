import type { Back } from './back.types'
import { addBackHandler, pressBack } from './backHandlers'
import { hideKeyboard, isKeyboardShown } from './keyboard.web'

export { closeWhatLiesOnTop } from './backHandlers'

let listening = false

export const onBack: Back['onBack'] = (handler, place) => {
  if (!listening) {
    listening = true
    // Listens in the capture phase, as text fields stop their key events from bubbling.
    const listen = (event: KeyboardEvent) => {
      // While an input method composes a word, Escape only closes its suggestions.
      if (event.key !== 'Escape' || event.isComposing) return
      // As on a phone, the first press only hides the keyboard.
      if (isKeyboardShown()) hideKeyboard()
      else if (!pressBack()) return
      event.preventDefault()
    }
    window.addEventListener('keydown', listen, { capture: true })
  }
  return addBackHandler(handler, place)
}

/** Does nothing: in a browser Escape reaches the app even while a `Modal` is open. */
export const backInWindow: Back['backInWindow'] = () => {}
