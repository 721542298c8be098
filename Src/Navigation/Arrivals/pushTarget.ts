import { OWN_PROFILE, type Target, WALLET } from '@/Presentation/Targets/target'

/** What comes with a push message; all of it is text. */
export type PushData = Record<string, string | undefined>

const NOTIFICATIONS: Target = { type: 'notifications' }

const FIXED: Record<string, Target> = {
  POST_UPLOAD_QUEUED: OWN_PROFILE,
  POST_PUBLISHED: OWN_PROFILE,
  POST_REVIEW_REQUIRED: OWN_PROFILE,
  POST_BLOCKED: OWN_PROFILE,
  RECHARGE_APPROVED: WALLET,
  RECHARGE_DECLINED: WALLET,
  WITHDRAWAL_APPROVED: WALLET,
  WITHDRAWAL_REJECTED: WALLET,
  WITHDRAWAL_PAID: WALLET,
  PAGE_ACCESS_INVITE: NOTIFICATIONS,
  PAGE_ACCESS_ACCEPTED: NOTIFICATIONS,
  PAGE_ACCESS_REJECTED: NOTIFICATIONS,
  MESSAGE: { type: 'messages' },
}

/** Where a pressed push message leads: in the end to the list of notifications, which tells more. */
export function pushTarget(data: PushData): Target {
  const kind = (data.type ?? '').toUpperCase()
  const postId = data.post_id || data.postId
  const userId = data.user_id || data.userId
  if (kind.startsWith('AD_CAMPAIGN_') && (data.campaign_id || data.campaignId)) {
    return { type: 'campaigns' }
  }
  if (FIXED[kind]) return FIXED[kind]
  if (kind === 'DEVICE_APPROVAL_REQUEST') {
    return { type: 'devices', requestToken: data.requestToken || undefined }
  }
  if (kind.startsWith('FRIEND_REQUEST') && userId) return { type: 'person', userId }
  if (kind === 'STORY_REACTION' && data.story_id) return { type: 'story', storyId: data.story_id }
  if (postId) return { type: 'post', postId }
  return userId ? { type: 'person', userId } : NOTIFICATIONS
}

const TELLING = ['type', 'post_id', 'postId', 'user_id', 'userId', 'story_id'].concat([
  'campaign_id',
  'campaignId',
  'requestToken',
])

/** Where a pressed notice leads. Uploads have notices of their own; others say nothing of a place. */
export function noticeTarget(data: PushData): Target | undefined {
  if (data.type === 'LOCAL_UPLOAD_TASK') return { type: 'upload', kind: data.kind ?? 'post' }
  return TELLING.some((name) => data[name]) ? pushTarget(data) : undefined
}
