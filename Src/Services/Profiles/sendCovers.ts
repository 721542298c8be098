import type { AnyRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { buildFormData } from '@/Services/buildFormData'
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

/** Saves the covers. The server puts new photos after the existing ones, so the editor does too. */
export async function sendCovers(
  owner: { isPage: boolean; key: Id },
  covers: readonly EditedCover[],
): Promise<AnyRecord> {
  const form = buildFormData({
    current_photos: JSON.stringify(covers.filter((cover) => typeof cover === 'string')),
    cover_photos: covers.flatMap((cover, index) =>
      typeof cover === 'string' ? [] : [resolveImageUploadSource(cover, `cover_${index}.jpg`)],
    ),
  })
  const response = await (owner.isPage ? updatePageCoverPhotos : updateCoverPhotos)(owner.key, form)
  const record = normalizeProfileUpdatePayload(response) ?? {}
  const { cover_photos: saved } = record
  const savedFields = Array.isArray(saved) ? coverFields(saved) : undefined
  // If the response has no covers, forget those of an earlier save: they would hide the new ones.
  rememberSavedFields({ cover_photos: undefined, cover_photo: undefined, ...savedFields }, owner)
  return { ...record, ...savedFields }
}
