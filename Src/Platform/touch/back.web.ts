import type { Back } from './back.types'
import { addBackHandler, pressBack } from './backHandlers'
import { hideKeyboard, isKeyboardShown } from './keyboard.web'

export { closeOverlays } from './backHandlers'

let isListening = false

export const onBack: Back['onBack'] = (handler, options) => {
  if (!isListening) {
    isListening = true
    // Listens in the capture phase, as text fields stop their key events from bubbling.
    const onKeyDown = (event: KeyboardEvent) => {
      // While an input method composes a word, Escape only closes its suggestions.
      if (event.key !== 'Escape' || event.isComposing) return
      // As on a phone, the first press only hides the keyboard.
      if (isKeyboardShown()) hideKeyboard()
      else if (!pressBack()) return
      event.preventDefault()
    }
    window.addEventListener('keydown', onKeyDown, { capture: true })
  }
  return addBackHandler(handler, options)
}

/** Does nothing: in a browser Escape reaches the app even while a `Modal` is open. */
export const handleModalBack: Back['handleModalBack'] = () => {}
