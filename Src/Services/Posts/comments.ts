import { idText } from '@/Core/ids'
import { API_ENDPOINTS } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { recordActivityEvent } from '@/Services/Activity/activityQueue'
import { server } from '@/Services/server'
import type { ReactionCount } from './records'
import { sendReaction } from './sendReaction'

type Token = string | null | undefined

export interface PostComment {
  id: Id
  comment_id?: Id
  parent_id?: Id | null
  content?: string
  gif_url?: string
  image_url?: string
  created_at?: string
  updated_at?: string
  user?: { user_id?: Id; name?: string; image?: string; is_verified?: boolean }
  /** Only when a page wrote it; `user` then shows the page's name and picture. */
  page?: { id?: Id; page_id?: Id }
  replies?: PostComment[]
  reply_count?: number
  is_liked?: boolean
  like_count?: number
  reaction_type?: string | null
  reaction_counts?: ReactionCount[]
}

export interface CommentsQuery {
  page?: number
  limit?: number
  /** The page that the viewer acts as. */
  pageId?: Id | null
}

export const fetchPostComments = async (postId: Id, query: CommentsQuery, token: Token) =>
  server.get<PostComment[]>(API_ENDPOINTS.posts.comments(postId), token, {
    page: query.page || undefined,
    limit: query.limit || undefined,
    pageId: query.pageId,
  })

export async function createComment(
  postId: Id,
  text: string | null | undefined,
  parentId: Id | null | undefined,
  token: Token,
  gifUrl?: string | null,
  pageId?: Id | null,
) {
  const content = text?.trim() ?? ''
  const reply = await server.post<PostComment>(API_ENDPOINTS.posts.comments(postId), token, {
    content,
    parent_id: idText(parentId) || undefined,
    gif_url: gifUrl || undefined,
    pageId: idText(pageId),
  })
  recordActivityEvent({ postId, activityType: 'COMMENT', signalText: content })
  return reply
}

export const deleteComment = async (commentId: Id, token: Token) =>
  server.delete(API_ENDPOINTS.comments.byId(commentId), token)

/** The same type again takes the reaction back. */
export const toggleLikeComment = async (
  commentId: Id,
  type: string | null | undefined,
  token: Token,
  pageId?: Id | null,
) => sendReaction(API_ENDPOINTS.comments.like(commentId), type || 'LIKE', token, pageId)
