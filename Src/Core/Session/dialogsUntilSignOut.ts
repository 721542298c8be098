import { askToConfirm, showAlert } from '@/Platform/dialogs/alert'
import { showToast } from '@/Platform/dialogs/toast'
import { sessionNumber } from './sessionNumber'

/**
 * Dialogs for the person who is signed in now. Call this before a request and show its result with
 * them: they do nothing if the session has ended since.
 */
export function dialogsUntilSignOut() {
  const session = sessionNumber()
  const isSameSession = () => session === sessionNumber()
  return {
    showToast(...args: Parameters<typeof showToast>) {
      if (isSameSession()) showToast(...args)
    },
    async showAlert(...args: Parameters<typeof showAlert>) {
      if (isSameSession()) await showAlert(...args)
    },
    askToConfirm: async (...args: Parameters<typeof askToConfirm>) =>
      isSameSession() && askToConfirm(...args),
  }
}
