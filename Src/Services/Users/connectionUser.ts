import { type AnyRecord, isRecord } from '@/Core/records'
import type { ConnectionUser, FriendshipStatus } from '@/Core/types'

const STATUSES: unknown[] = ['friends', 'pending_sent', 'pending_received']

export const friendshipStatusOf = (value: unknown): FriendshipStatus =>
  STATUSES.includes(value) ? (value as FriendshipStatus) : 'none'

const recordOf = (value: unknown): AnyRecord => (isRecord(value) ? value : {})

/** One entry of a list of people: the person may stand in the entry itself or in its `user`. */
export function normalizeConnectionUser(entry: AnyRecord): ConnectionUser {
  const user = isRecord(entry.user) ? entry.user : entry
  const userId = user.user_id ?? entry.user_id ?? entry.id
  const friendshipId =
    entry.friendship_id ?? entry.friendshipId ?? user.friendship_id ?? user.friendshipId
  return {
    ...user,
    ...entry,
    user_id: userId === undefined || userId === null ? undefined : String(userId),
    is_following: Boolean(
      entry.is_following ??
        user.is_following ??
        recordOf(entry.connected).is_following ??
        recordOf(user.connected).is_following,
    ),
    friendship_status: friendshipStatusOf(entry.friendship_status ?? user.friendship_status),
    friendship_id:
      friendshipId === undefined || friendshipId === null ? undefined : Number(friendshipId),
  }
}
