import { useClose } from '@/Core/Navigation/routes'
import { askToConfirm } from '@/Platform/dialogs/alert'

interface Loss {
  title: string
  message: string
  /** Label of the button that confirms. */
  yes: string
}

/**
 * Returns a function that closes the screen. If there is a `loss`, the user has to confirm first.
 * `drop`: called before closing, to delete a stored draft.
 */
export function useConfirmClose(loss: Loss | false, drop?: () => void): () => void {
  const close = useClose()
  return async () => {
    if (loss && !(await askToConfirm(loss.title, loss.message, loss.yes, true))) return
    drop?.()
    close()
  }
}
