import type { AnyRecord } from '@/Core/records'
import { currentToken } from '@/Core/Session/token'
import type { Id } from '@/Core/types'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { updatePage } from '@/Services/Pages/ownPages'
import { sendPicture } from '@/Services/Profiles/sendPicture'
import { updateUsername, updateUserProfile } from '@/Services/Users/profile'
import { type EditForm, toSend } from './editForm'

interface Save {
  owner: { isPage: boolean; key: Id }
  before: EditForm
  form: EditForm
  picture?: PickedMedia
  /** After each part that has arrived, so that it is not lost when a later one fails. */
  onArrived(record: AnyRecord): void
}

/** The user name goes first: it is what the server refuses most often. */
export async function saveProfile({ owner, before, form, picture, onArrived }: Save) {
  const { fields, username, links } = toSend(before, form, owner.isPage)
  const token = currentToken()
  if (owner.isPage) {
    const changes = { ...fields, username, social_links: links }
    const { responseObject } = await updatePage(owner.key, changes, token, picture)
    return onArrived((responseObject ?? {}) as unknown as AnyRecord)
  }
  if (username !== undefined) {
    const { responseObject } = await updateUsername(owner.key, username, token)
    onArrived({ username, ...responseObject })
  }
  const body = new FormData()
  for (const [name, value] of Object.entries(fields)) body.append(name, String(value))
  const { responseObject } = await updateUserProfile(owner.key, body, token)
  onArrived({ ...fields, ...responseObject })
  if (picture) onArrived(await sendPicture(owner, picture))
}
