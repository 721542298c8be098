import type { FeelsClipParams } from '@/Core/Navigation/routes'
import { useCloseOnBack } from '@/Presentation/Hooks/useCloseOnBack'
import { useConfirmClose } from '@/Presentation/Hooks/useConfirmClose'
import { useTranslation } from '@/Presentation/Translations/translator'
import { removeStoredClip } from '@/Services/Dodar/keptClip'

/** Asks before discarding a recording or the trimmed part of a gallery video. */
export function useConfirmCloseClip(
  original: FeelsClipParams,
  current: FeelsClipParams,
): () => void {
  const { t } = useTranslation()
  const isRecording = original.importSource === 'camera'
  const isTrimmed = current.path !== original.path
  const confirmClose = useConfirmClose(
    (isRecording || isTrimmed) && {
      title: t(isRecording ? 'recorder.discardTitle' : 'recorder.discardCutTitle'),
      message: t(isRecording ? 'recorder.discard' : 'recorder.discardCut'),
      button: t('recorder.discardYes'),
    },
    () => isRecording && removeStoredClip(current.path, { deletesFile: true }),
  )
  useCloseOnBack(true, confirmClose)
  return confirmClose
}
