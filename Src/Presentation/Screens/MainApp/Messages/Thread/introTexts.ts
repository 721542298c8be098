import type { FriendshipStatus } from '@/Core/types'
import type { WritePermission } from '@/Services/Messages/whoMayWrite'
import type { ProfileRecord } from '@/Services/Profiles/profile'

/** The text key for the relationship with the other person or page. */
export function relationshipKey(
  permission: WritePermission | undefined,
  isFriend: boolean,
  friendship?: FriendshipStatus,
) {
  if (friendship === 'friends') return 'areConnected'
  if (friendship === 'pending_received') return 'askedYou'
  if (friendship === 'pending_sent') return 'askedByYou'
  if (permission === 'onceUnblocked') return 'currentlyBlocked'
  if (permission === 'onceAccepted') return 'wantsToConnect'
  if (permission === 'request') return 'notYetTalked'
  return isFriend ? 'canConnect' : 'canShare'
}

/** The text key for what to do next, shown when the profile has no place or bio. */
export function nextStepKey(permission: WritePermission | undefined) {
  if (permission === 'onceUnblocked') return 'unblockToResume'
  if (permission === 'onceAccepted') return 'acceptToUnlock'
  return permission === 'request' ? 'sayWhy' : 'openOrGoOn'
}

export function noteKey(permission: WritePermission | undefined) {
  if (permission === 'onceAccepted') return 'acceptingEnables'
  return permission === 'request' ? 'onceAccepted' : 'canShareHere'
}

export const formatPlace = (profile?: ProfileRecord): string =>
  [profile?.about.location, profile?.about.district]
    .filter((part, i, parts) => part && parts.indexOf(part) === i)
    .join(', ')
