import { idText } from '@/Core/ids'
import { API_ENDPOINTS } from '@/Core/Network'
import { fieldPaths, filled, first, listIn } from '@/Core/readers'
import type { Id } from '@/Core/types'
import { recordActivityEvent } from '@/Services/Activity/activityQueue'
import { reachReaction } from '@/Services/Posts/sending/reachReaction'
import { server } from '@/Services/server'
import { commentsIn, type PostComment, toComment } from './comment'

export const COMMENTS_PER_PAGE = 15

interface CommentsPage {
  comments: PostComment[]
  /** How many the server sent, with those that could not be read. */
  received: number
}

/** `pageId`: the page that the viewer acts as. */
export async function fetchPostComments(
  postId: Id,
  { page, pageId }: { page: number; pageId?: Id | null },
): Promise<CommentsPage> {
  const path = API_ENDPOINTS.posts.comments(postId)
  const query = { page, limit: COMMENTS_PER_PAGE, pageId }
  const rows = listIn(await server.get(path, query))
  return { comments: commentsIn(rows), received: rows.length }
}

interface NewComment {
  text: string
  /** The address of a moving picture. */
  gif?: string
  parentId?: string
}

const OWN_ID = fieldPaths('comment_id')

/** Gives the comment as the server has stored it, if it says which one that is. */
export async function createComment(
  postId: Id,
  { text, gif, parentId }: NewComment,
  pageId?: Id | null,
): Promise<PostComment | undefined> {
  const stored = await server.post(API_ENDPOINTS.posts.comments(postId), {
    content: text,
    parent_id: parentId,
    gif_url: gif,
    pageId: idText(pageId),
  })
  recordActivityEvent({ postId, activityType: 'COMMENT', signalText: text })
  return first(stored, OWN_ID, filled) ? toComment(stored) : undefined
}

export const deleteComment = async (commentId: Id) =>
  server.delete(API_ENDPOINTS.comments.byId(commentId), undefined, { repeatable: true })

/** Gives a comment the wanted reaction, or none. `held`: the kind that it is thought to have. */
export const toggleLikeComment = async (
  commentId: Id,
  reaction: { wanted: string | null; held: string | null },
  pageId?: Id | null,
) => reachReaction(API_ENDPOINTS.comments.like(commentId), reaction, pageId)
