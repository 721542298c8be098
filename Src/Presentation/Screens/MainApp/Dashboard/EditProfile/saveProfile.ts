import type { AnyRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { formOf } from '@/Services/formOf'
import { updatePage } from '@/Services/Pages/ownPages'
import { changeUsername } from '@/Services/Profiles/changeUsername'
import { sendPicture } from '@/Services/Profiles/sendPicture'
import { normalizeProfileUpdatePayload } from '@/Services/Profiles/updatedProfile'
import { resolveImageUploadSource } from '@/Services/Uploads/resolveImageUploadSource'
import { noteSaved } from '@/Services/Users/justSaved'
import { updateUserProfile } from '@/Services/Users/profile'
import { type EditForm, toSend } from './editForm'

interface Save {
  owner: { isPage: boolean; key: Id }
  before: EditForm
  form: EditForm
  picture?: PickedMedia
  /** Called after each saved part, so that its result is kept if a later part fails. */
  onArrived(record: AnyRecord): void
}

/** Saves a person's changed username. Call it first: the server refuses usernames most often. */
export async function saveUsername({ owner, before, form, onArrived }: Save) {
  const { username } = toSend(before, form, owner.isPage)
  if (owner.isPage || username === undefined) return
  onArrived(await changeUsername(owner, username))
}

/** Saves everything else; for a page also its username. */
export async function saveProfile({ owner, before, form, picture, onArrived }: Save) {
  const { fields, username, links } = toSend(before, form, owner.isPage)
  if (owner.isPage) {
    const texts = { ...fields, social_links: links }
    const response = await updatePage(owner.key, {
      ...texts,
      username,
      imagePath: picture?.address,
      imageMimeType: picture?.mimeType,
      imageFileName: picture?.name,
    })
    const page = normalizeProfileUpdatePayload(response)
    // Not the username: noted fields hide the server's values for a minute, and `UsernameSheet`
    // reads the username from the server to check whether a change was saved.
    noteSaved({ ...texts, ...(picture && { image: page?.image }) }, owner)
    return onArrived({ ...texts, ...(username && { username }), ...page })
  }
  const image =
    picture?.kind === 'photo' ? resolveImageUploadSource(picture, 'profile.jpg') : undefined
  const response = await updateUserProfile(owner.key, formOf({ ...fields, image }))
  const person = normalizeProfileUpdatePayload(response)
  noteSaved({ ...fields, ...(image && { image: person?.image }) })
  onArrived({ ...fields, ...person })
  if (picture?.kind === 'video') onArrived(await sendPicture(owner, picture))
}
