import { askToConfirm, showAlert } from '@/Platform/dialogs/alert'
import { showToast } from '@/Platform/dialogs/toast'
import { sessionNumber } from './sessionNumber'

/**
 * For whatever has to be told or asked later, when an answer is there: taken at the press, they reach the
 * person who made it, and nobody who has signed in since.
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
