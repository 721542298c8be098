import { showAlert } from '@/Platform/dialogs/alert'
import { cropPhoto } from '@/Platform/photos/cropper'
import { type PickedMedia, pickMedia } from '@/Platform/photos/mediaPicker'
import { trimVideo } from '@/Platform/videos/trimVideo'
import { videoFacts } from '@/Platform/videos/videoFacts'
import { translator } from '@/Presentation/Translations/translator'
import { untilUnlocked } from '@/Services/AppLock/appLock'

const SHORTEST_SEC = 1
const LONGEST_SEC = 5
/** Encoders overshoot by a picture or two. */
const TOLERANCE_SEC = 0.05

const FACE = { width: 800, height: 800, round: true }

/** A clip of at most five seconds: those known to be short as they are, of others the person chooses a part. */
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
 * The face of a profile: a photo cut to size or, for a person, a short video. Nothing when they
 * think better of it, or after they were told what went wrong; `failed` says so of a photo.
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
