import { useClose } from '@/Core/Navigation/routes'
import { askToConfirm } from '@/Platform/dialogs/alert'

interface Loss {
  title: string
  message: string
  /** The button that accepts it. */
  yes: string
}

/** Closes the screen, after a question about what would be lost with it; `drop` forgets what was kept. */
export function useConfirmClose(loss: Loss | false, drop?: () => void): () => void {
  const close = useClose()
  return async () => {
    if (loss && !(await askToConfirm(loss.title, loss.message, loss.yes, true))) return
    drop?.()
    close()
  }
}
