import { API_ENDPOINTS } from '@/Core/Network'
import { currentToken } from '@/Core/Session/token'
import type { Id } from '@/Core/types'
import { appendFile } from '@/Platform/files/files'
import { server } from '@/Services/server'
import { compressMedia } from '@/Services/Uploads/compressMedia'
import { mediaFile } from '@/Services/Uploads/mediaFile'
import { type Draft, EMPTY_DRAFT, isColoured, uploadOf } from './draft'
import { mapBackendPostToFeedItem } from './mapPost'
import { contentOf, type Visibility } from './newPost'
import { formOf } from './postForm'
import type { BackendPost, FeedItem } from './records'

const UPDATE_LIMIT_MS = 180_000

const VISIBILITIES: Record<string, Visibility> = {
  PUBLIC: 'PUBLIC',
  FRIENDS: 'FRIENDS',
  PRIVATE: 'PRIVATE',
  ONLY_ME: 'PRIVATE',
}

const isOnServer = (address: string) => /^https?:/i.test(address)

/** A post as the composer changes it: its text, who sees it, and its photos. */
export function draftOfPost(post: FeedItem): Draft {
  const { postTemplateType: template, images = [], backgroundPostData } = post
  return {
    ...EMPTY_DRAFT,
    text: post.postDetails,
    photos: images.map((address) => ({ address, small: address, kind: 'photo' })),
    layout: template === 'classic' || template === 'modern' ? template : 'default',
    visibility: VISIBILITIES[post.visibility ?? ''],
    colours: template === 'backgroundPost' ? backgroundPostData : undefined,
  }
}

/** A video, a Flick or a shared post has no room for photos. */
export const mayHavePhotos = ({ feelsData, flickData, originalPost }: FeedItem): boolean =>
  !feelsData && !flickData && !originalPost

/** Which photos stay is told only when they have changed: without a word the server keeps all. */
function keptMedia(before: string[], now: string[]): string | undefined {
  const kept = now.filter(isOnServer)
  const isSame = kept.length === before.length && now.length === kept.length
  return isSame ? undefined : JSON.stringify(kept)
}

export async function savePost(post: FeedItem, draft: Draft): Promise<FeedItem | null> {
  const { text, visibility, photos } = draft
  const colours = isColoured(draft) ? draft.colours : undefined
  // A photo takes the colour away.
  const layout = colours ? 'background' : draft.colours && 'default'
  const form = formOf({
    content: contentOf({ text, colours, visibility: 'PUBLIC' }),
    visibility,
    layout,
    option: layout,
    keptMedia: keptMedia(
      post.images ?? [],
      photos.map(({ address }) => address),
    ),
  })
  for (const photo of photos.filter(({ address }) => !isOnServer(address))) {
    const { address, mimeType, name } = await mediaFile(await compressMedia(uploadOf(photo)))
    appendFile(form, 'media', { uri: address, type: mimeType, name })
  }
  const key: Id = post.id
  const reply = await server.form<BackendPost>(
    API_ENDPOINTS.posts.byId(key),
    currentToken(),
    form,
    // Photos that were added would be there twice.
    {
      method: 'PUT',
      timeLimitMs: UPDATE_LIMIT_MS,
      repeatable: photos.every(({ address }) => isOnServer(address)),
    },
  )
  return reply.responseObject ? mapBackendPostToFeedItem(reply.responseObject) : null
}
