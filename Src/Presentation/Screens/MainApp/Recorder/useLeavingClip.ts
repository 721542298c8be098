import { type FeelsClipParams, useClose } from '@/Core/Navigation/routes'
import { askToConfirm } from '@/Platform/dialogs/alert'
import { useBackCloses } from '@/Presentation/Hooks/useBackCloses'
import { useTranslation } from '@/Presentation/Translations/translator'
import { forgetKeptClip } from '@/Services/Dodar/keptClip'

/** One press throws no recording away. A video from the gallery is still there. */
export function useLeavingClip({ importSource }: FeelsClipParams): () => void {
  const close = useClose()
  const { t } = useTranslation()
  const leave = async () => {
    if (importSource === 'camera') {
      const [title, message] = [t('recorder.discardTitle'), t('recorder.discard')]
      if (!(await askToConfirm(title, message, t('recorder.discardYes'), true))) return
      forgetKeptClip({ throwAway: true })
    }
    close()
  }
  useBackCloses(true, leave)
  return leave
}
