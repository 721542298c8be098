import { showAlert } from '@/Platform/dialogs/alert'
import { cropPhoto } from '@/Platform/photos/cropper'
import { type PickedMedia, pickMedia } from '@/Platform/photos/mediaPicker'
import { trimVideo } from '@/Platform/videos/trimVideo'
import { readVideoInfo } from '@/Platform/videos/videoFacts'
import { translator } from '@/Presentation/Translations/translator'
import { waitUntilAppUnlocked } from '@/Services/AppLock/appLock'

const MIN_SEC = 1
const MAX_SEC = 5
/** Encoded videos can be a frame or two too long. */
const TOLERANCE_SEC = 0.05

const CROP_SIZE = { width: 800, height: 800, round: true }

/**
 * Returns a video of at most five seconds: the person trims one that is longer, or whose length is
 * unknown. Null if they cancel.
 */
async function prepareProfileVideoUpload(video: PickedMedia): Promise<PickedMedia | null> {
  const durationSec = video.durationSec || (await readVideoInfo(video.address))?.durationSec
  if (durationSec && durationSec <= MAX_SEC + TOLERANCE_SEC) {
    return { ...video, durationSec: Math.min(durationSec, MAX_SEC) }
  }
  const trimmed = await trimVideo(video.address, {
    title: translator.getT()('editProfile.trimTitle'),
    minSec: MIN_SEC,
    maxSec: MAX_SEC,
  })
  if (!trimmed) return null
  return {
    ...video,
    address: trimmed.address,
    mimeType: 'video/mp4',
    name: 'profile-video.mp4',
    durationSec: Math.min(trimmed.durationSec || MAX_SEC, MAX_SEC),
  }
}

/**
 * Lets the person choose a profile picture: a cropped photo or, except for pages, a short video.
 * Null if they cancel or it fails. `failureText`: the error message; videos have their own.
 */
export async function pickProfileMedia(
  isPage: boolean,
  failureText: string,
): Promise<PickedMedia | null> {
  const t = translator.getT()
  let isVideo = false
  try {
    const [picked] = (await pickMedia({ kinds: isPage ? 'photos' : 'both' })) ?? []
    if (!picked) return null
    await waitUntilAppUnlocked()
    isVideo = picked.kind === 'video'
    return isVideo
      ? await prepareProfileVideoUpload(picked)
      : await cropPhoto(picked.address, { ...CROP_SIZE, title: t('profile.picture') })
  } catch (error) {
    console.warn('Choosing a profile picture failed:', error)
    const message = isVideo ? t('editProfile.videoNotCut') : failureText
    void showAlert(t('settingsScreen.alerts.errorTitle'), message)
    return null
  }
}
