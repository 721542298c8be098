import type { Back } from './back.types'
import { addBackHandler, pressBack } from './backHandlers'

let listening = false

export const onBack: Back['onBack'] = (handler) => {
  if (!listening) {
    listening = true
    window.addEventListener('keydown', (event) => {
      if (event.key === 'Escape' && !event.defaultPrevented && pressBack()) event.preventDefault()
    })
  }
  return addBackHandler(handler)
}

/** Here the key reaches the app in any case. */
export const backInWindow: Back['backInWindow'] = () => {}
