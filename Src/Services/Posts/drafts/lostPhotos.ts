import { isRecord } from '@/Core/records'
import { currentUserId } from '@/Core/Session/currentUserId'
import { recoverPickedMedia } from '@/Platform/photos/mediaPicker'
import { phoneStorage } from '@/Platform/stores/stores'
import { toDraftItem } from './draft'
import { changeDraft, isStoryDraft, keepPhotoFile } from './drafts'

const STORAGE_KEY = 'photosWaitedFor'

/**
 * Picks photos, and stores which draft they are for: with little memory, Android may kill the app
 * behind the gallery or camera.
 */
export async function pickForDraft<T>(
  draftName: string | undefined,
  pick: () => Promise<T>,
): Promise<T> {
  if (!draftName) return pick()
  try {
    phoneStorage.set(
      STORAGE_KEY,
      JSON.stringify({ person: currentUserId(), draft: draftName, since: Date.now() }),
    )
  } catch (error) {
    console.warn('A phone without room cannot note who waits for photos', error)
  }
  try {
    return await pick()
  } finally {
    phoneStorage.remove(STORAGE_KEY)
  }
}

/** At the next start, adds the picked photos to their draft if Android had killed the app. */
export async function restoreLostPhotos(): Promise<void> {
  const stored = phoneStorage.get(STORAGE_KEY)
  if (!stored) return
  phoneStorage.remove(STORAGE_KEY)
  const interruptedPick: unknown = JSON.parse(stored)
  if (!isRecord(interruptedPick)) return
  const isSameUser = () => interruptedPick.person === currentUserId()
  if (!isSameUser()) return
  const picked = await recoverPickedMedia(Number(interruptedPick.since))
  const photos = await Promise.all(
    // Set `isOnlyHere` for all: else a new gallery selection would drop photos from the camera.
    picked.map((photo) => keepPhotoFile({ ...toDraftItem(photo), isOnlyHere: true })),
  )
  if (photos.length === 0 || !isSameUser()) return
  const draftName = String(interruptedPick.draft)
  changeDraft(draftName, (draft) => ({
    photos: isStoryDraft(draftName) ? photos.slice(0, 1) : [...draft.photos, ...photos],
  }))
}
