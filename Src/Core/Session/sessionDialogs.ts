import { askToConfirm, showAlert } from '@/Platform/dialogs/alert'
import { showToast } from '@/Platform/dialogs/toast'
import { sessionNumber } from './sessionNumber'

/**
 * Dialogs for the person who is signed in now. Call this before a request and show its result with
 * them: they do nothing if the session has ended since.
 */
export function sessionDialogs() {
  const session = sessionNumber()
  const isHere = () => session === sessionNumber()
  return {
    showToast(...toast: Parameters<typeof showToast>) {
      if (isHere()) showToast(...toast)
    },
    async showAlert(...alert: Parameters<typeof showAlert>) {
      if (isHere()) await showAlert(...alert)
    },
    askToConfirm: async (...question: Parameters<typeof askToConfirm>) =>
      isHere() && askToConfirm(...question),
  }
}
