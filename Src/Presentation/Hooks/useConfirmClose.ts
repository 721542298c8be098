import { useClose } from '@/Core/Navigation/routes'
import { askToConfirm } from '@/Platform/dialogs/alert'

interface ConfirmTexts {
  title: string
  message: string
  /** Label of the button that confirms. */
  button: string
}

/**
 * Returns a function that closes the screen. If there are `texts`, the user has to confirm first,
 * as something would be lost. `deleteDraft`: called before closing.
 */
export function useConfirmClose(texts: ConfirmTexts | false, deleteDraft?: () => void): () => void {
  const close = useClose()
  return async () => {
    if (texts && !(await askToConfirm(texts.title, texts.message, texts.button, true))) return
    deleteDraft?.()
    close()
  }
}
