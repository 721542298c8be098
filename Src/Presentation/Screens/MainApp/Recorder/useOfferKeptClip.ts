import { useEffect, useEffectEvent } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import {
  type ContestEntryParams,
  type FeelsClipParams,
  useAppNavigation,
} from '@/Core/Navigation/routes'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { showAlert } from '@/Platform/dialogs/alert'
import { fileInfo } from '@/Platform/files/files'
import { useTranslation } from '@/Presentation/Translations/translator'
import { readStoredClip, removeStoredClip } from '@/Services/Dodar/keptClip'
import type { ClipSound } from './useChosenSound'

/** The paths of clips that were already offered, so that each is offered only once. */
const offeredPaths = new Set<string>()

onSignOut('clear', () => offeredPaths.clear())

/**
 * Offers to continue with a recording that was neither posted nor discarded, once per start of the
 * app. If the person is entering a contest, the clip goes there, whatever it was recorded for. A
 * clip without a sound gets `sound`.
 */
export function useOfferKeptClip(
  isFocused: boolean,
  contest: ContestEntryParams,
  sound?: ClipSound,
): void {
  const navigation = useAppNavigation()
  const { t } = useTranslation()
  const actor = useActor()
  const openPreview = useEffectEvent((clip: FeelsClipParams) =>
    navigation.push('PreviewFeelsScreen', {
      ...clip,
      ...(clip.currentAudio ? undefined : sound),
      ...contest,
    }),
  )
  const offerKeptClip = useEffectEvent(async () => {
    const clip = readStoredClip(actor)
    if (!clip || offeredPaths.has(clip.path)) return
    offeredPaths.add(clip.path)
    if (!(await fileInfo(clip.path))) return removeStoredClip(clip.path)
    // The sound's file may have been deleted from the cache: use the sound's URL instead.
    const hasSound = clip.currentAudio && (await fileInfo(clip.currentAudio))
    const usableClip = hasSound ? clip : { ...clip, currentAudio: clip.audioUrl }
    void showAlert(t('recorder.keptTitle'), t('recorder.kept'), [
      {
        text: t('recorder.keptDelete'),
        style: 'destructive',
        onPress: () => removeStoredClip(clip.path, { deletesFile: true }),
      },
      { text: t('recorder.keptGoOn'), onPress: () => openPreview(usableClip) },
    ])
  })
  useEffect(() => {
    if (isFocused) void offerKeptClip()
  }, [isFocused])
}
