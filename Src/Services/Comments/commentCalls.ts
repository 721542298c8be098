import { idToString } from '@/Core/ids'
import { API_ENDPOINTS } from '@/Core/Network'
import { fieldPaths, listOrEmpty, nonEmptyText, readField } from '@/Core/parsers'
import type { Id } from '@/Core/types'
import { recordActivityEvent } from '@/Services/Activity/activityQueue'
import { setReaction } from '@/Services/Posts/sending/setReaction'
import { server } from '@/Services/server'
import { type PostComment, parseComments, toComment } from './comment'

export const COMMENTS_PER_PAGE = 15

interface CommentsPage {
  comments: PostComment[]
  /** How many comments the server sent, even invalid ones: after a full page, more may follow. */
  receivedCount: number
}

/** `actorPageId`: the page that the viewer acts as. */
export async function fetchPostComments(
  postId: Id,
  { page, actorPageId }: { page: number; actorPageId?: Id | null },
): Promise<CommentsPage> {
  const path = API_ENDPOINTS.posts.comments(postId)
  const query = { page, limit: COMMENTS_PER_PAGE, pageId: actorPageId }
  const rows = listOrEmpty(await server.get(path, query))
  return { comments: parseComments(rows), receivedCount: rows.length }
}

interface NewComment {
  text: string
  /** The URL of a GIF. */
  gif?: string
  parentId?: string
}

const COMMENT_ID_PATHS = fieldPaths('comment_id')

/**
 * Returns the comment as stored by the server; `undefined` if the response has no `comment_id`. An
 * `id` alone is not enough: lists use the `comment_id`, so the comment would show twice.
 */
export async function createComment(
  postId: Id,
  { text, gif, parentId }: NewComment,
  actorPageId?: Id | null,
): Promise<PostComment | undefined> {
  const response = await server.post(API_ENDPOINTS.posts.comments(postId), {
    content: text,
    parent_id: parentId,
    gif_url: gif,
    pageId: idToString(actorPageId),
  })
  recordActivityEvent({ postId, activityType: 'COMMENT', signalText: text })
  return readField(response, COMMENT_ID_PATHS, nonEmptyText) ? toComment(response) : undefined
}

export const deleteComment = async (commentId: Id) =>
  server.delete(API_ENDPOINTS.comments.byId(commentId), undefined, { repeatable: true })

/**
 * Sets a reaction to a comment; null removes it. `current`: the user's reaction so far, as far as
 * known.
 */
export const toggleLikeComment = async (
  commentId: Id,
  reaction: { next: string | null; current: string | null },
  actorPageId?: Id | null,
) => setReaction(API_ENDPOINTS.comments.like(commentId), reaction, actorPageId)
