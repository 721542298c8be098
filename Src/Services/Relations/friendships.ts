import { API_ENDPOINTS } from '@/Core/Network'
import { Store } from '@/Core/Store/store'
import type { Id } from '@/Core/types'
import { recordActivityEvent } from '@/Services/Activity/activityQueue'
import { isOwnIdentifier } from '@/Services/Profiles/isOwnIdentifier'
import { server } from '@/Services/server'
import { type Paging, peopleIn } from '@/Services/Users/connections'

type Token = string | null | undefined

const DONE = { success: true } as const

export async function fetchUserFriends(userId: Id, token: Token, paging: Paging = {}) {
  const { friends } = API_ENDPOINTS.friendships
  const areOwn = isOwnIdentifier(userId, Store.getState().user.user)
  return peopleIn(
    await server.get(friends, token, { userId, ...paging }),
    'friends',
    areOwn ? { friendship_status: 'friends' } : undefined,
  )
}

export async function fetchFriendshipSuggestions(token: Token, paging: Paging = {}) {
  const { suggestions } = API_ENDPOINTS.friendships
  return peopleIn(await server.get(suggestions, token, { ...paging }), 'suggestions')
}

/** Those whom the viewer was asked by, all at once. */
export async function fetchPendingFriendRequests(token: Token) {
  const reply = await server.get(API_ENDPOINTS.friendships.requests, token)
  return peopleIn(reply, 'requests', { friendship_status: 'pending_received' })
}

/** The answer holds the id of the new request, which taking it back needs. */
export async function sendFriendRequest(userId: Id, token: Token) {
  const reply = await server.post<{ friendship_id?: Id }>(
    API_ENDPOINTS.friendships.request,
    token,
    { userId: String(userId) },
  )
  recordActivityEvent({ targetUserId: userId, activityType: 'FRIEND_REQUEST' }, token)
  return reply
}

export async function acceptFriendRequest(
  { friendshipId, userId }: { friendshipId: number; userId?: Id },
  token: Token,
) {
  await server.patch(API_ENDPOINTS.friendships.accept, token, { friendshipId })
  recordActivityEvent({ targetUserId: userId, activityType: 'FOLLOW' }, token)
  return DONE
}

/** Takes a request back, declines one, or ends a friendship. */
export async function removeFriendship(friendshipId: number, token: Token) {
  await server.delete(API_ENDPOINTS.friendships.byId(friendshipId), token)
  return DONE
}
