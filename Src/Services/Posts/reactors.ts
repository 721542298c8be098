import { API_ENDPOINTS } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { server } from '@/Services/server'

type Token = string | null | undefined

/** The people who reacted to a post; without a type all of them. */
export const fetchPostLikes = async (postId: Id, type: string | null | undefined, token: Token) =>
  server.get<unknown[]>(API_ENDPOINTS.posts.likes(postId), token, { type })

export const fetchCommentLikes = async (commentId: Id, token: Token) =>
  server.get<unknown[]>(API_ENDPOINTS.comments.likes(commentId), token)
