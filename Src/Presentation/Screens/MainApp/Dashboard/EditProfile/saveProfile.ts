import type { AnyRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { buildFormData } from '@/Services/buildFormData'
import { updatePage } from '@/Services/Pages/ownPages'
import { changeUsername } from '@/Services/Profiles/changeUsername'
import { sendPicture } from '@/Services/Profiles/sendPicture'
import { normalizeProfileUpdatePayload } from '@/Services/Profiles/updatedProfile'
import { resolveImageUploadSource } from '@/Services/Uploads/resolveImageUploadSource'
import { rememberSavedFields } from '@/Services/Users/justSaved'
import { updateUserProfile } from '@/Services/Users/profile'
import { buildChanges, type EditForm } from './editForm'

interface SaveOptions {
  owner: { isPage: boolean; key: Id }
  original: EditForm
  form: EditForm
  picture?: PickedMedia
  /** Called after each saved part, so that its result is kept if a later part fails. */
  onSaved(record: AnyRecord): void
}

/** Saves a person's changed username. Call it first: the server refuses usernames most often. */
export async function saveUsername({ owner, original, form, onSaved }: SaveOptions) {
  const { username } = buildChanges(original, form, owner.isPage)
  if (owner.isPage || username === undefined) return
  onSaved(await changeUsername(owner, username))
}

/** Saves all changes to a page, or those to a person except the username. */
export async function saveProfile({ owner, original, form, picture, onSaved }: SaveOptions) {
  const { fields, username, links } = buildChanges(original, form, owner.isPage)
  if (owner.isPage) {
    const changes = { ...fields, social_links: links }
    const response = await updatePage(owner.key, {
      ...changes,
      username,
      imagePath: picture?.address,
      imageMimeType: picture?.mimeType,
      imageFileName: picture?.name,
    })
    const page = normalizeProfileUpdatePayload(response)
    // Not the username: remembered fields hide the server's values for a minute, and
    // `UsernameSheet` reads the username from the server to check whether a change was saved.
    rememberSavedFields({ ...changes, ...(picture && { image: page?.image }) }, owner)
    return onSaved({ ...changes, ...(username && { username }), ...page })
  }
  const image =
    picture?.kind === 'photo' ? resolveImageUploadSource(picture, 'profile.jpg') : undefined
  const response = await updateUserProfile(owner.key, buildFormData({ ...fields, image }))
  const person = normalizeProfileUpdatePayload(response)
  rememberSavedFields({ ...fields, ...(image && { image: person?.image }) })
  onSaved({ ...fields, ...person })
  if (picture?.kind === 'video') onSaved(await sendPicture(owner, picture))
}
