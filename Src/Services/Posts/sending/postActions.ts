import { API_ENDPOINTS } from '@/Core/Network'
import { parseNumber, recordOrEmpty } from '@/Core/parsers'
import type { Id } from '@/Core/types'
import type { FilePart } from '@/Platform/files/files'
import { recordActivityEvent } from '@/Services/Activity/activityQueue'
import { buildFormData } from '@/Services/buildFormData'
import { server } from '@/Services/server'
import { sendReaction } from './sendReaction'
import { setReaction } from './setReaction'

/** Sets the viewer's reaction; without a `type`, removes it. `signalText`: for the activity log. */
export async function likePost(
  postId: Id,
  type: string | null | undefined,
  pageId?: Id | null,
  signalText?: string | null,
) {
  const path = API_ENDPOINTS.posts.like(postId)
  const response = await sendReaction(path, type || undefined, pageId)
  recordActivityEvent({ postId, activityType: 'LIKE', signalText })
  return response
}

/** Sets or removes the reaction to a photo. `current`: the viewer's so far, as far as known. */
export const likeMedia = async (
  mediaId: Id,
  reaction: { next: string | null; current: string | null },
  pageId?: Id | null,
) => setReaction(API_ENDPOINTS.posts.mediaLike(mediaId), reaction, pageId)

const REPEATABLE = { repeatable: true }

/** Reports a view. Resolves to the post's new view count, if the server sends it. */
export const recordPostView = async (postId: Id) =>
  parseNumber(
    recordOrEmpty(await server.post(API_ENDPOINTS.posts.view(postId), {}, REPEATABLE)).view_count,
  )

export const deletePost = async (postId: Id) =>
  server.delete(API_ENDPOINTS.posts.byId(postId), undefined, REPEATABLE)

interface UpdatePostPayload {
  content?: string
  visibility?: string
  is_pinned?: boolean
  layout?: string
  category?: string
  /** All fields of a blood request or an offer, including the unchanged ones. */
  categoryMetadata?: object
  /** The URLs of the old photos to keep. Default: all, or none if `media` has new ones. */
  keptMedia?: string[]
  /** New photos, added after those that are kept. */
  media?: FilePart[]
}

const UPDATE_LIMIT_MS = 90_000
const UPLOAD_LIMIT_MS = 180_000

/** Edits or pins a post. Fields that `changes` leaves out stay as they are. */
export async function updatePost(postId: Id, changes: UpdatePostPayload) {
  const { content, visibility, is_pinned, layout, keptMedia, media = [] } = changes
  const { category, categoryMetadata } = changes
  const form = buildFormData({
    content,
    visibility: visibility || undefined,
    is_pinned,
    layout: layout || undefined,
    option: layout || undefined,
    category,
    categoryMetadata: categoryMetadata && JSON.stringify(categoryMetadata),
    keptMedia: keptMedia && JSON.stringify(keptMedia),
    media,
  })
  return server.form(API_ENDPOINTS.posts.byId(postId), form, {
    method: 'PUT',
    timeLimitMs: media.length ? UPLOAD_LIMIT_MS : UPDATE_LIMIT_MS,
    // A retry adds no photo twice: new photos replace all that `keptMedia` does not list.
    repeatable: true,
  })
}
