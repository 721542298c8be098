import type { FriendshipStatus } from '@/Core/types'
import type { Conversation } from '@/Services/Messages/records'
import type { ProfileRecord } from '@/Services/Profiles/profile'

type Standing = Pick<Conversation, 'status' | 'requestDirection' | 'isFriend'>

/** How the two stand to each other. */
export function relationshipText(
  { status, requestDirection, isFriend }: Standing,
  friendship?: FriendshipStatus,
) {
  if (friendship === 'friends') return 'areConnected'
  if (friendship === 'pending_received') return 'askedYou'
  if (friendship === 'pending_sent') return 'askedByYou'
  if (status === 'blocked') return 'currentlyBlocked'
  if (status === 'requested' && requestDirection === 'incoming') return 'wantsToConnect'
  return isFriend ? 'canConnect' : 'canShare'
}

/** What to do next, where the profile says nothing about the person. */
export function nextStepText({ status, requestDirection }: Standing) {
  if (status === 'blocked') return 'unblockToResume'
  const isAsked = status === 'requested' && requestDirection === 'incoming'
  return isAsked ? 'acceptToUnlock' : 'openOrGoOn'
}

export function noteText({ status, requestDirection }: Standing) {
  if (status !== 'requested') return 'canShareHere'
  return requestDirection === 'incoming' ? 'acceptingEnables' : 'onceAccepted'
}

export const placeOf = (profile?: ProfileRecord): string =>
  [profile?.about.location, profile?.about.district]
    .filter((part, at, parts) => part && parts.indexOf(part) === at)
    .join(', ')
