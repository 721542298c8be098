import { showAlert } from '@/Platform/dialogs/alert'
import { cropPhoto } from '@/Platform/photos/cropper'
import { type PickedMedia, pickMedia } from '@/Platform/photos/mediaPicker'
import { trimVideo } from '@/Platform/videos/trimVideo'
import { videoFacts } from '@/Platform/videos/videoFacts'
import { translator } from '@/Presentation/Translations/translator'
import { untilUnlocked } from '@/Services/AppLock/appLock'

const SHORTEST_SEC = 1
const LONGEST_SEC = 5
/** Encoded videos can be a frame or two too long. */
const TOLERANCE_SEC = 0.05

const FACE = { width: 800, height: 800, round: true }

/**
 * Returns a video of at most five seconds: the person trims one that is longer, or whose length is
 * unknown. Null if they cancel.
 */
async function prepareProfileVideoUpload(video: PickedMedia): Promise<PickedMedia | null> {
  const durationSec = video.durationSec || (await videoFacts(video.address))?.durationSec
  if (durationSec && durationSec <= LONGEST_SEC + TOLERANCE_SEC) {
    return { ...video, durationSec: Math.min(durationSec, LONGEST_SEC) }
  }
  const part = await trimVideo(video.address, {
    title: translator.texts()('editProfile.trimTitle'),
    minSec: SHORTEST_SEC,
    maxSec: LONGEST_SEC,
  })
  if (!part) return null
  return {
    ...video,
    address: part.address,
    mimeType: 'video/mp4',
    name: 'profile-video.mp4',
    durationSec: Math.min(part.durationSec || LONGEST_SEC, LONGEST_SEC),
  }
}

/**
 * Lets the person choose a profile picture: a cropped photo or, except for pages, a short video.
 * Null if they cancel or it fails. `failed`: the error message; videos have their own.
 */
export async function pickProfileMedia(
  isPage: boolean,
  failed: string,
): Promise<PickedMedia | null> {
  const t = translator.texts()
  let isVideo = false
  try {
    const [picked] = (await pickMedia({ kinds: isPage ? 'photos' : 'both' })) ?? []
    if (!picked) return null
    await untilUnlocked()
    isVideo = picked.kind === 'video'
    return isVideo
      ? await prepareProfileVideoUpload(picked)
      : await cropPhoto(picked.address, { ...FACE, title: t('profile.picture') })
  } catch (error) {
    console.warn('Choosing a profile picture failed:', error)
    const why = isVideo ? t('editProfile.videoNotCut') : failed
    void showAlert(t('settingsScreen.alerts.errorTitle'), why)
    return null
  }
}
