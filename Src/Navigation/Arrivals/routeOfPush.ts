import type { DeepLinkRoute } from '@/Presentation/DeepLinks/DeepLinkRoute'
import { placeOfNotice } from '@/Presentation/DeepLinks/placeOfNotice'
import { kindOf } from '@/Services/Notifications/notification'

/** The data of a push message; all values are strings. */
export type PushMessageData = Record<string, string | undefined>

/** The id of the person whose action the push message is about. */
export const actorOfPush = (data: PushMessageData): string | undefined =>
  data.user_id || data.userId

/** The route of a pressed push message; by default the list of notifications. */
export function routeOfPush(data: PushMessageData): DeepLinkRoute {
  const place = placeOfNotice({
    kind: kindOf(data),
    actorId: actorOfPush(data),
    postId: data.post_id || data.postId,
    storyId: data.story_id,
    campaignId: data.campaign_id || data.campaignId,
    requestToken: data.requestToken || undefined,
  })
  // Push messages do not say which actor they are for: the post's screen derives it from the post.
  if (place?.type === 'post') return { ...place, isSideOfPost: true }
  if (place?.type === 'wallet') return { ...place, actsAs: 'oneself' }
  return place ?? { type: 'notifications' }
}

const TELLING = ['type', 'post_id', 'postId', 'user_id', 'userId', 'story_id'].concat([
  'campaign_id',
  'campaignId',
  'requestToken',
])
/** Fields that only notifications about uploads have. */
const OF_UPLOADS = ['taskId', 'kind', 'status']

/** The route of a pressed notification; `undefined` if its data names nothing to open. */
export function noticeRoute(data: PushMessageData): DeepLinkRoute | undefined {
  if (data.type === 'LOCAL_UPLOAD_TASK') return { type: 'upload', kind: data.kind ?? 'post' }
  if (OF_UPLOADS.some((name) => name in data)) return undefined
  return TELLING.some((name) => data[name]) ? routeOfPush(data) : undefined
}
