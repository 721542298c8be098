import { API_ENDPOINTS, BASE_URL, FetchClient } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { accepted } from '@/Services/reply'
import { bearer, withQuery } from '@/Services/request'

type Token = string | null | undefined

/** The people who reacted to a post; without a type all of them. */
export const fetchPostLikes = async (postId: Id, type: string | null | undefined, token: Token) =>
  accepted(
    await FetchClient.get<unknown[]>(
      withQuery(BASE_URL + API_ENDPOINTS.posts.likes(postId), { type }),
      bearer(token),
    ),
  )

export const fetchCommentLikes = async (commentId: Id, token: Token) =>
  accepted(
    await FetchClient.get<unknown[]>(
      BASE_URL + API_ENDPOINTS.comments.likes(commentId),
      bearer(token),
    ),
  )
