import type { DeepLinkRoute } from '@/Presentation/DeepLinks/DeepLinkRoute'

/** What comes with a push message; all of it is text. */
export type PushMessageData = Record<string, string | undefined>

const OWN_PROFILE: DeepLinkRoute = { type: 'myProfile' }
const WALLET: DeepLinkRoute = { type: 'wallet' }
const NOTIFICATIONS: DeepLinkRoute = { type: 'notifications' }

const FIXED: Record<string, DeepLinkRoute> = {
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
  MESSAGE: { type: 'message' },
}

/** Where a pressed push message leads: in the end to the list of notifications, which tells more. */
export function notificationDataToRoute(data: PushMessageData): DeepLinkRoute {
  const kind = (data.type ?? '').toUpperCase()
  const campaignId = data.campaign_id || data.campaignId
  const postId = data.post_id || data.postId
  const userId = data.user_id || data.userId
  if (FIXED[kind]) return FIXED[kind]
  switch (kind) {
    case 'AD_CAMPAIGN_COMPLETED':
    case 'AD_CAMPAIGN_ACTIVITY':
      if (campaignId) return { type: 'adCampaign', campaignId }
      break
    case 'DEVICE_APPROVAL_REQUEST':
      return { type: 'deviceSecurity', requestToken: data.requestToken || undefined }
    case 'FRIEND_REQUEST':
    case 'FRIEND_REQUEST_ACCEPTED':
      if (userId) return { type: 'profile', userId }
      break
    case 'STORY_REACTION':
      if (data.story_id) return { type: 'story', storyId: data.story_id }
  }
  if (postId) return { type: 'post', postId }
  return userId ? { type: 'profile', userId } : NOTIFICATIONS
}

const TELLING = ['type', 'post_id', 'postId', 'user_id', 'userId', 'story_id'].concat([
  'campaign_id',
  'campaignId',
  'requestToken',
])
/** Only an upload has these. */
const OF_UPLOADS = ['taskId', 'kind', 'status']

/** Where a pressed notice leads; some say nothing of a place. */
export function noticeRoute(data: PushMessageData): DeepLinkRoute | undefined {
  if (data.type === 'LOCAL_UPLOAD_TASK') return { type: 'upload', kind: data.kind ?? 'post' }
  if (OF_UPLOADS.some((name) => name in data)) return undefined
  return TELLING.some((name) => data[name]) ? notificationDataToRoute(data) : undefined
}
