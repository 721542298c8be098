import type { DeepLinkRoute } from '@/Presentation/DeepLinks/DeepLinkRoute'
import { placeOfNotice } from '@/Presentation/DeepLinks/placeOfNotice'
import { kindOf } from '@/Services/Notifications/notification'

/** What comes with a push message; all of it is text. */
export type PushMessageData = Record<string, string | undefined>

/** Whose doing it tells of. */
export const actorOfPush = (data: PushMessageData): string | undefined =>
  data.user_id || data.userId

/** Where a pressed push message leads: in the end to the list of notifications, which tells more. */
export function routeOfPush(data: PushMessageData): DeepLinkRoute {
  const place = placeOfNotice({
    kind: kindOf(data),
    actorId: actorOfPush(data),
    postId: data.post_id || data.postId,
    storyId: data.story_id,
    campaignId: data.campaign_id || data.campaignId,
    requestToken: data.requestToken || undefined,
  })
  // It does not say for which page it is.
  if (place?.type === 'post') return { ...place, isSideOfPost: true }
  if (place?.type === 'wallet') return { ...place, actsAs: 'oneself' }
  return place ?? { type: 'notifications' }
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
  return TELLING.some((name) => data[name]) ? routeOfPush(data) : undefined
}
