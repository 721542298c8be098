import type { DeepLinkRoute } from '@/Presentation/DeepLinks/DeepLinkRoute'
import type { NotificationRecord } from '@/Services/Notifications/notification'

const OWN_PROFILE: DeepLinkRoute = { type: 'myProfile' }
const VERIFICATION: DeepLinkRoute = { type: 'verification' }
const WALLET: DeepLinkRoute = { type: 'wallet' }

const FIXED: Record<string, DeepLinkRoute> = {
  MESSAGE: { type: 'message' },
  AD_CAMPAIGN_ACTIVITY: { type: 'adCampaign' },
  AD_CAMPAIGN_COMPLETED: { type: 'adCampaign' },
  DEVICE_APPROVAL_REQUEST: { type: 'deviceSecurity', opensLatest: true },
  POST_UPLOAD_QUEUED: OWN_PROFILE,
  POST_PUBLISHED: OWN_PROFILE,
  POST_REVIEW_REQUIRED: OWN_PROFILE,
  POST_BLOCKED: OWN_PROFILE,
  VERIFICATION_APPROVED: VERIFICATION,
  VERIFICATION_REJECTED: VERIFICATION,
  VERIFICATION_RESUBMIT: VERIFICATION,
  MONETIZATION_WARNING: WALLET,
  MONETIZATION_RESTRICTED: WALLET,
  RECHARGE_APPROVED: WALLET,
  RECHARGE_DECLINED: WALLET,
  WITHDRAWAL_APPROVED: WALLET,
  WITHDRAWAL_REJECTED: WALLET,
  WITHDRAWAL_PAID: WALLET,
}

/**
 * Where a press on a notification of the list leads. Push messages of the same kinds may lead
 * elsewhere, since they also have to do without the list.
 */
export function notificationRoute(notification: NotificationRecord): DeepLinkRoute | undefined {
  const { kind, actorId, postId, storyId } = notification
  const person: DeepLinkRoute | undefined = actorId
    ? { type: 'profile', userId: actorId }
    : undefined
  if (FIXED[kind]) return FIXED[kind]
  if (kind === 'PAGE_ACCESS_INVITE') return undefined
  if (kind === 'FRIEND_REQUEST' || kind === 'FRIEND_REQUEST_ACCEPTED') return person
  if (kind === 'STORY_REACTION' && storyId) return { type: 'story', storyId }
  return postId ? { type: 'post', postId } : person
}
