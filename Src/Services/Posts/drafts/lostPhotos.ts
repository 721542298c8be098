import { isRecord } from '@/Core/records'
import { ownId } from '@/Core/Session/ownId'
import { pickedMeanwhile } from '@/Platform/photos/mediaPicker'
import { phoneStorage } from '@/Platform/stores/stores'
import { draftItem } from './draft'
import { changeDraft, isStoryDraft, keptForDraft } from './drafts'

const STORAGE_KEY = 'photosWaitedFor'

/**
 * Picks photos, and stores which draft they are for: with little memory, Android may kill the app
 * behind the gallery or camera.
 */
export async function pickFor<T>(draft: string | undefined, pick: () => Promise<T>): Promise<T> {
  if (!draft) return pick()
  try {
    phoneStorage.set(STORAGE_KEY, JSON.stringify({ person: ownId(), draft, since: Date.now() }))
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
export async function takeUpLostPhotos(): Promise<void> {
  const stored = phoneStorage.get(STORAGE_KEY)
  if (!stored) return
  phoneStorage.remove(STORAGE_KEY)
  const pick: unknown = JSON.parse(stored)
  if (!isRecord(pick)) return
  const isSameUser = () => pick.person === ownId()
  if (!isSameUser()) return
  const picked = await pickedMeanwhile(Number(pick.since))
  const photos = await Promise.all(
    // Set `isOnlyHere` for all: else a new gallery selection would drop photos from the camera.
    picked.map((photo) => keptForDraft({ ...draftItem(photo), isOnlyHere: true })),
  )
  if (photos.length === 0 || !isSameUser()) return
  const name = String(pick.draft)
  changeDraft(name, (draft) => ({
    photos: isStoryDraft(name) ? photos.slice(0, 1) : [...draft.photos, ...photos],
  }))
}
