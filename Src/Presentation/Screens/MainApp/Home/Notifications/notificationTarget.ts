import { OWN_PROFILE, type Target, WALLET } from '@/Presentation/Targets/target'
import type { AppNotification } from '@/Services/Notifications/notification'

const VERIFICATION: Target = { type: 'own', screen: 'VerifyAccountScreen' }

const FIXED: Record<string, Target> = {
  MESSAGE: { type: 'messages' },
  AD_CAMPAIGN_ACTIVITY: { type: 'campaigns' },
  AD_CAMPAIGN_COMPLETED: { type: 'campaigns' },
  DEVICE_APPROVAL_REQUEST: { type: 'devices', opensLatest: true },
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
export function notificationTarget(notification: AppNotification): Target | undefined {
  const { kind, actorId, postId, storyId } = notification
  const person: Target | undefined = actorId ? { type: 'person', userId: actorId } : undefined
  if (FIXED[kind]) return FIXED[kind]
  if (kind === 'PAGE_ACCESS_INVITE') return undefined
  if (kind === 'FRIEND_REQUEST' || kind === 'FRIEND_REQUEST_ACCEPTED') return person
  if (kind === 'STORY_REACTION' && storyId) return { type: 'story', storyId }
  return postId ? { type: 'post', postId } : person
}
