import { BASE_URL } from '@/Core/Network'
import { settings } from '@/Core/settings'
import { showToast } from '@/Platform/dialogs/toast'
import { fileInfo } from '@/Platform/files/files'
import { PlatformError } from '@/Platform/phone/error'
import { cropPhoto } from '@/Platform/photos/cropper'
import { takePhoto } from '@/Platform/photos/mediaPicker'
import { editPhoto } from '@/Platform/photos/photoEditor'
import { pickPhotos } from '@/Presentation/Components/Pictures/pickPhotos'
import { translator } from '@/Presentation/Translations/translator'
import { waitUntilAppUnlocked } from '@/Services/AppLock/appLock'
import { type DraftMediaItem, toDraftItem } from '@/Services/Posts/drafts/draft'

const MAX_AT_ONCE = 10

const STICKERS = Array.from(
  { length: 73 },
  (_, index) => `${settings.mediaUrl || BASE_URL}/landing/icons/image%20${index + 10}.png`,
)

/** Waits for `task`. If that fails, shows a message and returns `null`, as after cancelling. */
export async function nullIfFailed<T>(task: Promise<T | null>): Promise<T | null> {
  try {
    return await task
  } catch (error) {
    console.warn('No photo was taken', error)
    const t = translator.getT()
    const isRefused = error instanceof PlatformError && error.code === 'refused'
    showToast({
      title: t(isRefused ? 'flick.permissionTitle' : 'createPost.photosFailed'),
      message: isRefused ? t('createPost.cameraRefused') : undefined,
      preset: 'error',
    })
    return null
  }
}

export async function choosePhotos(max = MAX_AT_ONCE): Promise<DraftMediaItem[]> {
  const picked = await nullIfFailed(pickPhotos(max))
  return (picked ?? []).map(toDraftItem)
}

/**
 * Takes a photo with the camera, which the person can then crop. Empty if cancelled or failed.
 * `isOnlyHere`: the photo is not in the gallery.
 */
export async function takeAndCropPhoto(): Promise<DraftMediaItem[]> {
  const photo = await nullIfFailed(takePhoto())
  if (!photo) return []
  await waitUntilAppUnlocked()
  const title = translator.getT()('createPost.editPhoto')
  // If cropping fails, keep the whole photo. If the person cancels, add none.
  const cropped = await cropPhoto(photo.address, { title }).catch(() => photo)
  return cropped ? [{ ...toDraftItem(cropped), isOnlyHere: true }] : []
}

/** Opens a photo in the editor. Returns the edited one, or `null` if the photo stays as it was. */
export async function decoratePhoto(photo: DraftMediaItem): Promise<DraftMediaItem | null> {
  // The original may have been deleted from the cache since: use the reduced copy then.
  const original = await fileInfo(photo.address)
  const source = original ? photo.address : (photo.small ?? photo.address)
  const editedFile = await nullIfFailed(editPhoto(source, STICKERS))
  if (!editedFile) return null
  return { address: editedFile, kind: 'photo', caption: photo.caption, isOnlyHere: true }
}
