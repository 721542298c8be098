import type { Back } from './back.types'
import { addBackHandler, pressBack } from './backHandlers'

let listening = false

export const onBack: Back['onBack'] = (handler) => {
  if (!listening) {
    listening = true
    window.addEventListener('keydown', (event) => {
      // While a word is being put together the key belongs to the keyboard's own window.
      if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return
      if (pressBack()) event.preventDefault()
    })
  }
  return addBackHandler(handler)
}

/** Here the key reaches the app in any case. */
export const backInWindow: Back['backInWindow'] = () => {}
