import { API_ENDPOINTS } from '@/Core/Network'
import { listOrEmpty } from '@/Core/parsers'
import { type AnyRecord, isRecord } from '@/Core/records'
import { patchCachedFeeds } from '@/Core/Storage/caches/feed'
import { Store } from '@/Core/Store/store'
import type { ConnectionUser, Id } from '@/Core/types'
import { createListeners } from '@/Platform/listeners'
import { recordActivityEvent } from '@/Services/Activity/activityQueue'
import { isByAuthor, removePosts } from '@/Services/Posts/lists/listChanges'
import { authorKey } from '@/Services/Posts/reading/postAuthor'
import { validatePosts } from '@/Services/Posts/reading/validatePost'
import { server } from '@/Services/server'
import { isOwnIdentifier } from '@/Services/Users/isOwnIdentifier'
import { normalizeConnectionUser } from './connectionUser'
import { parseRelation } from './relation'
import { storeServerRelation } from './relations'

export async function followUser(userId: Id) {
  const response = await server.post(API_ENDPOINTS.users.follow(userId), {}, { repeatable: true })
  recordActivityEvent({ targetUserId: userId, activityType: 'FOLLOW' })
  return response
}

export const unfollowUser = async (userId: Id) =>
  server.delete(API_ENDPOINTS.users.follow(userId), undefined, { repeatable: true })

const blockListeners = createListeners<string>()
/** Calls the listener with the id of each person whom the viewer blocks, to hide them at once. */
export const onPersonBlocked = blockListeners.add

export async function blockUser(userId: Id): Promise<void> {
  const blockedId = String(userId)
  await server.post(API_ENDPOINTS.users.block, { blockedId }, { repeatable: true })
  storeServerRelation({ userId: blockedId }, { isFollowing: false, friendshipStatus: 'none' })
  // Remove their posts from the cached feeds too: these are shown if the feed cannot be loaded.
  const isByBlocked = isByAuthor(authorKey({ userId: blockedId }))
  patchCachedFeeds((posts) => removePosts(validatePosts(posts), isByBlocked))
  blockListeners.notify(blockedId)
}

export interface Paging {
  limit?: number | null
  offset?: number | null
}

/**
 * The people in a list, however the server wraps it. `implied`: fields that follow from being on
 * this list, such as "is a friend"; they override those of the entries.
 */
export function parsePeople(
  response: unknown,
  listName: string,
  implied?: AnyRecord,
): ConnectionUser[] {
  return listOrEmpty(response, listName)
    .filter(isRecord)
    .map((entry) => {
      const fields = { ...(isRecord(entry.follower) ? entry.follower : entry), ...implied }
      const person = normalizeConnectionUser(fields)
      // Learn only what the entry contains: if it lacks the relation, the known one must stay.
      if (person.user_id) storeServerRelation({ userId: person.user_id }, parseRelation(fields))
      return person
    })
}

async function fetchConnections(
  kind: 'followers' | 'following',
  userId: Id,
  paging: Paging,
): Promise<ConnectionUser[]> {
  const isOwnList = kind === 'following' && isOwnIdentifier(userId, Store.getState().user.user)
  return parsePeople(
    await server.get(API_ENDPOINTS.users[kind](userId), { ...paging }),
    kind,
    isOwnList ? { is_following: true } : undefined,
  )
}

export const fetchUserFollowers = (userId: Id, paging: Paging = {}) =>
  fetchConnections('followers', userId, paging)

export const fetchUserFollowing = (userId: Id, paging: Paging = {}) =>
  fetchConnections('following', userId, paging)

interface SuggestionFilter {
  limit?: number | null
  latitude?: number | null
  longitude?: number | null
}

export async function fetchUserSuggestions({ limit, latitude, longitude }: SuggestionFilter) {
  const query = { limit: limit ?? 10, latitude, longitude }
  return server.get(API_ENDPOINTS.users.suggestions, query)
}
