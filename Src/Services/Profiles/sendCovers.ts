import type { AnyRecord } from '@/Core/records'
import { sessionNumber, throwIfSessionEnded } from '@/Core/Session/sessionNumber'
import type { Id } from '@/Core/types'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { buildFormData } from '@/Services/buildFormData'
import { enqueueCall } from '@/Services/optimisticUpdate'
import { updatePageCoverPhotos } from '@/Services/Pages/ownPages'
import { resolveImageUploadSource } from '@/Services/Uploads/resolveImageUploadSource'
import { rememberSavedFields } from '@/Services/Users/justSaved'
import { updateCoverPhotos } from '@/Services/Users/profile'
import { coverFields } from './covers'
import { normalizeProfileUpdatePayload } from './updatedProfile'

/** A cover in the editor: the entry of a saved one, or a new photo from this phone. */
export type EditedCover = string | (Pick<PickedMedia, 'address'> & Partial<PickedMedia>)

/** The entries to show for these covers, with local paths for photos that are not uploaded yet. */
export const coverUrls = (covers: readonly EditedCover[]): string[] =>
  covers.map((cover) => (typeof cover === 'string' ? cover : cover.address))

interface Owner {
  isPage: boolean
  key: Id
}

/** Covers of a profile are saved one after the other: a slow upload must not undo a later change. */
const coversQueue = ({ isPage, key }: Owner): string =>
  `covers ${isPage ? 'page' : 'person'} ${key}`

const coversInFlight = new Map<string, EditedCover[]>()

/** The covers that the server will have after the saves in flight; `undefined` if there are none. */
export const coversBeingSaved = (owner: Owner): EditedCover[] | undefined =>
  coversInFlight.get(coversQueue(owner))

/** Saves the covers. The server puts new photos after the existing ones, so the editor does too. */
export async function sendCovers(owner: Owner, covers: EditedCover[]): Promise<AnyRecord> {
  const queue = coversQueue(owner)
  coversInFlight.set(queue, covers)
  try {
    return await enqueueCall(queue, () => upload(owner, covers))
  } finally {
    if (coversInFlight.get(queue) === covers) coversInFlight.delete(queue)
  }
}

async function upload(owner: Owner, covers: readonly EditedCover[]): Promise<AnyRecord> {
  const session = sessionNumber()
  const form = buildFormData({
    current_photos: JSON.stringify(covers.filter((cover) => typeof cover === 'string')),
    cover_photos: covers.flatMap((cover, index) =>
      typeof cover === 'string' ? [] : [resolveImageUploadSource(cover, `cover_${index}.jpg`)],
    ),
  })
  const response = await (owner.isPage ? updatePageCoverPhotos : updateCoverPhotos)(owner.key, form)
  throwIfSessionEnded(session)
  const record = normalizeProfileUpdatePayload(response) ?? {}
  const { cover_photos: saved } = record
  const savedFields = Array.isArray(saved) ? coverFields(saved) : undefined
  // If the response has no covers, forget those of an earlier save: they would hide the new ones.
  rememberSavedFields({ cover_photos: undefined, cover_photo: undefined, ...savedFields }, owner)
  return { ...record, ...savedFields }
}
