import { API_ENDPOINTS, type ApiResponse } from '@/Core/Network'
import { type AnyRecord, isRecord } from '@/Core/records'
import { Store } from '@/Core/Store/store'
import type { ConnectionUser, Id } from '@/Core/types'
import { recordActivityEvent } from '@/Services/Activity/activityQueue'
import { isOwnIdentifier } from '@/Services/Profiles/isOwnIdentifier'
import { learnRelations } from '@/Services/Relations/relations'
import { server } from '@/Services/server'
import { normalizeConnectionUser } from './connectionUser'

type Token = string | null | undefined

export async function followUser(userId: Id, token: Token) {
  const reply = await server.post(
    API_ENDPOINTS.users.follow(userId),
    token,
    {},
    { repeatable: true },
  )
  recordActivityEvent({ targetUserId: userId, activityType: 'FOLLOW' }, token)
  return reply
}

export const unfollowUser = async (userId: Id, token: Token) =>
  server.delete(API_ENDPOINTS.users.follow(userId), token, undefined, { repeatable: true })

export async function blockUser(userId: Id, token: Token) {
  return server.post(
    API_ENDPOINTS.users.block,
    token,
    { blockedId: String(userId) },
    { repeatable: true },
  )
}

export interface Paging {
  limit?: number | null
  offset?: number | null
}

interface People {
  success: true
  responseObject: ConnectionUser[]
}

/**
 * The people of a list, however the server wraps it. `implied`: what being on the list says about how
 * the viewer stands to them, for entries that don't.
 */
export function peopleIn(reply: ApiResponse, name: string, implied?: AnyRecord): People {
  const payload = reply.responseObject ?? reply
  const list = isRecord(payload) ? payload[name] : payload
  const entries = Array.isArray(list) ? list.filter(isRecord) : []
  const people = entries.map((entry) =>
    normalizeConnectionUser({ ...(implied && { connected: implied }), ...entry }),
  )
  learnRelations(people)
  return { success: true, responseObject: people }
}

async function fetchConnections(
  kind: 'followers' | 'following',
  userId: Id,
  token: Token,
  paging: Paging,
): Promise<People> {
  const isFollowed = kind === 'following' && isOwnIdentifier(userId, Store.getState().user.user)
  return peopleIn(
    await server.get(API_ENDPOINTS.users[kind](userId), token, { ...paging }),
    kind,
    isFollowed ? { is_following: true } : undefined,
  )
}

export const fetchUserFollowers = (userId: Id, token: Token, paging: Paging = {}) =>
  fetchConnections('followers', userId, token, paging)

export const fetchUserFollowing = (userId: Id, token: Token, paging: Paging = {}) =>
  fetchConnections('following', userId, token, paging)

interface SuggestionFilter {
  limit?: number | null
  latitude?: number | null
  longitude?: number | null
}

export async function fetchUserSuggestions(
  { limit, latitude, longitude }: SuggestionFilter,
  token: Token,
) {
  const query = { limit: limit ?? 10, latitude, longitude }
  return server.get<unknown[]>(API_ENDPOINTS.users.suggestions, token, query)
}
