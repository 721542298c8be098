import type { FriendshipStatus } from '@/Core/types'
import type { WritePermission } from '@/Services/Messages/whoMayWrite'
import type { ProfileRecord } from '@/Services/Profiles/profile'

/** The text key for the relationship with the other person or page. */
export function relationshipText(
  leave: WritePermission | undefined,
  isFriend: boolean,
  friendship?: FriendshipStatus,
) {
  if (friendship === 'friends') return 'areConnected'
  if (friendship === 'pending_received') return 'askedYou'
  if (friendship === 'pending_sent') return 'askedByYou'
  if (leave === 'onceUnblocked') return 'currentlyBlocked'
  if (leave === 'onceAccepted') return 'wantsToConnect'
  if (leave === 'request') return 'notYetTalked'
  return isFriend ? 'canConnect' : 'canShare'
}

/** The text key for what to do next, shown when the profile has no place or bio. */
export function nextStepText(leave: WritePermission | undefined) {
  if (leave === 'onceUnblocked') return 'unblockToResume'
  if (leave === 'onceAccepted') return 'acceptToUnlock'
  return leave === 'request' ? 'sayWhy' : 'openOrGoOn'
}

export function noteText(leave: WritePermission | undefined) {
  if (leave === 'onceAccepted') return 'acceptingEnables'
  return leave === 'request' ? 'onceAccepted' : 'canShareHere'
}

export const placeOf = (profile?: ProfileRecord): string =>
  [profile?.about.location, profile?.about.district]
    .filter((part, at, parts) => part && parts.indexOf(part) === at)
    .join(', ')
