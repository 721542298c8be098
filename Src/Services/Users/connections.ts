import { API_ENDPOINTS, type ApiResponse, BASE_URL, FetchClient } from '@/Core/Network'
import { isRecord } from '@/Core/records'
import type { ConnectionUser, Id } from '@/Core/types'
import { recordActivityEvent } from '@/Services/Activity/activityQueue'
import { accepted } from '@/Services/reply'
import { bearer, withQuery } from '@/Services/request'
import { normalizeConnectionUser } from './connectionUser'

type Token = string | null | undefined

export async function followUser(userId: Id, token: Token) {
  const address = BASE_URL + API_ENDPOINTS.users.follow(userId)
  const reply = accepted(await FetchClient.post(address, {}, bearer(token)))
  recordActivityEvent({ targetUserId: userId, activityType: 'FOLLOW' }, token)
  return reply
}

export const unfollowUser = async (userId: Id, token: Token) =>
  accepted(await FetchClient.delete(BASE_URL + API_ENDPOINTS.users.follow(userId), bearer(token)))

export async function blockUser(userId: Id, token: Token) {
  const address = BASE_URL + API_ENDPOINTS.users.block
  return accepted(await FetchClient.post(address, { blockedId: String(userId) }, bearer(token)))
}

interface Paging {
  limit?: number | null
  offset?: number | null
}

async function fetchConnections(
  kind: 'followers' | 'following',
  userId: Id,
  token: Token,
  { limit, offset }: Paging,
): Promise<{ success: true; responseObject: ConnectionUser[] }> {
  const address = withQuery(BASE_URL + API_ENDPOINTS.users[kind](userId), { limit, offset })
  const reply: ApiResponse = accepted(await FetchClient.get(address, bearer(token)))
  const payload = reply.responseObject ?? reply
  const list = isRecord(payload) ? payload[kind] : payload
  const entries = Array.isArray(list) ? list.filter(isRecord) : []
  return { success: true, responseObject: entries.map(normalizeConnectionUser) }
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
  const address = withQuery(BASE_URL + API_ENDPOINTS.users.suggestions, query)
  return accepted(await FetchClient.get<unknown[]>(address, bearer(token)))
}
