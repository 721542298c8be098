import type { AnyRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { formOf } from '@/Services/formOf'
import { updatePage } from '@/Services/Pages/ownPages'
import { changeUsername } from '@/Services/Profiles/changeUsername'
import { sendPicture } from '@/Services/Profiles/sendPicture'
import { normalizeProfileUpdatePayload } from '@/Services/Profiles/updatedProfile'
import { resolveImageUploadSource } from '@/Services/Uploads/resolveImageUploadSource'
import { updateUserProfile } from '@/Services/Users/profile'
import { type EditForm, toSend } from './editForm'

interface Save {
  owner: { isPage: boolean; key: Id }
  before: EditForm
  form: EditForm
  picture?: PickedMedia
  /** After each part that has arrived, so that it is not lost when a later one fails. */
  onArrived(record: AnyRecord): void
}

/** A person's user name, which the server refuses most often: so it goes first. */
export async function saveUsername({ owner, before, form, onArrived }: Save) {
  const { username } = toSend(before, form, owner.isPage)
  if (owner.isPage || username === undefined) return
  onArrived(await changeUsername(owner, username))
}

/** Everything else. */
export async function saveProfile({ owner, before, form, picture, onArrived }: Save) {
  const { fields, username, links } = toSend(before, form, owner.isPage)
  if (owner.isPage) {
    const texts = { ...fields, ...(username && { username }), social_links: links }
    const page = await updatePage(owner.key, {
      ...texts,
      imagePath: picture?.address,
      imageMimeType: picture?.mimeType,
      imageFileName: picture?.name,
    })
    return onArrived({ ...texts, ...normalizeProfileUpdatePayload(page) })
  }
  const image =
    picture?.kind === 'photo' ? resolveImageUploadSource(picture, 'profile.jpg') : undefined
  const sent = await updateUserProfile(owner.key, formOf({ ...fields, image }))
  onArrived({ ...fields, ...normalizeProfileUpdatePayload(sent) })
  if (picture?.kind === 'video') onArrived(await sendPicture(owner, picture))
}
