import type { FeelsClipParams } from '@/Core/Navigation/routes'
import { useBackCloses } from '@/Presentation/Hooks/useBackCloses'
import { useConfirmClose } from '@/Presentation/Hooks/useConfirmClose'
import { useTranslation } from '@/Presentation/Translations/translator'
import { forgetKeptClip } from '@/Services/Dodar/keptClip'

/** Asks before discarding a recording or the trimmed part of a gallery video. */
export function useConfirmCloseClip(given: FeelsClipParams, shown: FeelsClipParams): () => void {
  const { t } = useTranslation()
  const isRecording = given.importSource === 'camera'
  const isCut = shown.path !== given.path
  const leave = useConfirmClose(
    (isRecording || isCut) && {
      title: t(isRecording ? 'recorder.discardTitle' : 'recorder.discardCutTitle'),
      message: t(isRecording ? 'recorder.discard' : 'recorder.discardCut'),
      yes: t('recorder.discardYes'),
    },
    () => isRecording && forgetKeptClip(shown.path, { throwAway: true }),
  )
  useBackCloses(true, leave)
  return leave
}
