import type { AnyRecord } from '@/Core/records'
import { currentToken } from '@/Core/Session/token'
import type { Id } from '@/Core/types'
import { appendFile } from '@/Platform/files/files'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { updatePage } from '@/Services/Pages/ownPages'
import { updateUserProfile, updateUserProfileVideo } from '@/Services/Users/profile'
import { pictureFile } from './pictureFile'

interface Owner {
  isPage: boolean
  key: Id
}

/** Gives the profile a new face, and what the server made of it. A video comes back as a GIF. */
export async function sendPicture({ isPage, key }: Owner, media: PickedMedia): Promise<AnyRecord> {
  const token = currentToken()
  if (isPage) return recordIn(await updatePage(key, {}, token, media))
  if (media.kind === 'video') {
    const { address, mimeType, name } = media
    const file = { uri: address, type: mimeType, name }
    const record = recordIn(await updateUserProfileVideo(key, file, token))
    if (!record.image) throw new Error('The server gave no picture of the video')
    return record
  }
  const form = new FormData()
  appendFile(form, 'image', pictureFile(media, 'profile.jpg'))
  return recordIn(await updateUserProfile(key, form, token))
}

const recordIn = (reply: { responseObject?: unknown; data?: unknown }): AnyRecord =>
  (reply.responseObject ?? reply.data ?? {}) as AnyRecord
