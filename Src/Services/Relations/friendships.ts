import { API_ENDPOINTS } from '@/Core/Network'
import { parseNumber, recordOrEmpty } from '@/Core/parsers'
import { Store } from '@/Core/Store/store'
import type { Id } from '@/Core/types'
import { recordActivityEvent } from '@/Services/Activity/activityQueue'
import { server } from '@/Services/server'
import { isOwnIdentifier } from '@/Services/Users/isOwnIdentifier'
import { type Paging, parsePeople } from './connections'

export async function fetchUserFriends(userId: Id, paging: Paging = {}) {
  const { friends } = API_ENDPOINTS.friendships
  const isOwnList = isOwnIdentifier(userId, Store.getState().user.user)
  return parsePeople(
    await server.get(friends, { userId, ...paging }),
    'friends',
    isOwnList ? { friendship_status: 'friends' } : undefined,
  )
}

export async function fetchFriendshipSuggestions(paging: Paging = {}) {
  const { suggestions } = API_ENDPOINTS.friendships
  return parsePeople(await server.get(suggestions, { ...paging }), 'suggestions')
}

/** All people who have sent the viewer a friend request; there are no further pages. */
export async function fetchPendingFriendRequests() {
  const response = await server.get(API_ENDPOINTS.friendships.requests)
  return parsePeople(response, 'requests', { friendship_status: 'pending_received' })
}

/** Resolves to the id of the new request, which is needed to cancel it. */
export async function sendFriendRequest(userId: Id): Promise<number | undefined> {
  const request = await server.post(API_ENDPOINTS.friendships.request, { userId: String(userId) })
  recordActivityEvent({ targetUserId: userId, activityType: 'FRIEND_REQUEST' })
  return parseNumber(recordOrEmpty(request).friendship_id)
}

export async function acceptFriendRequest({
  friendshipId,
  userId,
}: {
  friendshipId: number
  userId?: Id
}) {
  await server.patch(API_ENDPOINTS.friendships.accept, { friendshipId })
  recordActivityEvent({ targetUserId: userId, activityType: 'FOLLOW' })
}

/** Cancels or declines a friend request, or ends a friendship. */
export async function removeFriendship(friendshipId: number) {
  await server.delete(API_ENDPOINTS.friendships.byId(friendshipId))
}
