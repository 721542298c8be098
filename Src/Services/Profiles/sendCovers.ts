import type { AnyRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { formOf } from '@/Services/formOf'
import { updatePageCoverPhotos } from '@/Services/Pages/ownPages'
import { resolveImageUploadSource } from '@/Services/Uploads/resolveImageUploadSource'
import { noteSaved } from '@/Services/Users/justSaved'
import { updateCoverPhotos } from '@/Services/Users/profile'
import { coverFields } from './covers'
import { normalizeProfileUpdatePayload } from './updatedProfile'

/** A cover as the editor holds it: one that the server has, or a photo of this phone. */
export type EditedCover = string | PickedMedia

/** What a list of covers shows on this phone, with photos that are still to be sent. */
export const shownCovers = (covers: readonly EditedCover[]): string[] =>
  covers.map((cover) => (typeof cover === 'string' ? cover : cover.address))

/** The server puts new photos behind those that stay, so the editor does too. */
export async function sendCovers(
  owner: { isPage: boolean; key: Id },
  covers: readonly EditedCover[],
): Promise<AnyRecord> {
  const form = formOf({
    current_photos: JSON.stringify(covers.filter((cover) => typeof cover === 'string')),
    cover_photos: covers.flatMap((cover, index) =>
      typeof cover === 'string' ? [] : [resolveImageUploadSource(cover, `cover_${index}.jpg`)],
    ),
  })
  const response = await (owner.isPage ? updatePageCoverPhotos : updateCoverPhotos)(owner.key, form)
  const record = normalizeProfileUpdatePayload(response) ?? {}
  const { cover_photos: saved } = record
  const now = Array.isArray(saved) ? coverFields(saved) : undefined
  // Without a list the former one no longer counts either.
  noteSaved({ cover_photos: undefined, cover_photo: undefined, ...now }, owner)
  return { ...record, ...now }
}
