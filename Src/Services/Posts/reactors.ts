import { API_ENDPOINTS } from '@/Core/Network'
import { resolveImageUrl } from '@/Core/Network/addresses'
import { isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { server } from '@/Services/server'
import { normalizeReactionTypeValue } from './reactions'
import { first, names, textOf } from './reading'

type Token = string | null | undefined

/** Somebody who reacted to a post or a comment. */
export interface Reactor {
  key: string
  /** The kind of reaction. */
  kind: string
  name: string
  image?: string
  isVerified: boolean
  userId?: string
  bloodGroup?: string
}

const REACTOR = {
  kind: names('type reaction_type'),
  name: names('user.name name'),
  image: names('user.image image'),
  isVerified: names('user.is_verified is_verified'),
  userId: names('user.user_id userId user.id id'),
  bloodGroup: names('user.blood_group blood_group'),
} as const

function toReactor(entry: unknown): Reactor | undefined {
  if (!isRecord(entry)) return undefined
  const userId = textOf(first(entry, REACTOR.userId)) || undefined
  return {
    key: textOf(entry.id) || userId || '',
    kind: normalizeReactionTypeValue(first(entry, REACTOR.kind)) ?? 'LIKE',
    name: textOf(first(entry, REACTOR.name)).trim(),
    image: resolveImageUrl(first(entry, REACTOR.image)) || undefined,
    isVerified: Boolean(first(entry, REACTOR.isVerified)),
    userId,
    bloodGroup: textOf(first(entry, REACTOR.bloodGroup)) || undefined,
  }
}

async function fetchReactors(path: string, type: string | undefined, token: Token) {
  const { responseObject: sent } = await server.get<unknown>(path, token, { type })
  return (Array.isArray(sent) ? sent : [])
    .map(toReactor)
    .filter((reactor): reactor is Reactor => Boolean(reactor?.key))
}

/** The people who reacted to a post; without a type all of them. The server sends them all at once. */
export const fetchPostLikes = async (postId: Id, type: string | undefined, token: Token) =>
  fetchReactors(API_ENDPOINTS.posts.likes(postId), type, token)

export const fetchCommentLikes = async (commentId: Id, token: Token) =>
  fetchReactors(API_ENDPOINTS.comments.likes(commentId), undefined, token)
