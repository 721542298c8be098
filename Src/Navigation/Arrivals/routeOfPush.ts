import type { DeepLinkRoute } from '@/Presentation/DeepLinks/DeepLinkRoute'
import { routeForNotification } from '@/Presentation/DeepLinks/routeForNotification'
import { notificationKind } from '@/Services/Notifications/notification'

/** The data of a push message; all values are strings. */
export type PushMessageData = Record<string, string | undefined>

/** The id of the person whose action the push message is about. */
export const senderIdOfPush = (data: PushMessageData): string | undefined =>
  data.user_id || data.userId

/** The route of a pressed push message; by default the list of notifications. */
export function routeOfPush(data: PushMessageData): DeepLinkRoute {
  const route = routeForNotification({
    kind: notificationKind(data),
    actorId: senderIdOfPush(data),
    postId: data.post_id || data.postId,
    storyId: data.story_id,
    campaignId: data.campaign_id || data.campaignId,
    requestToken: data.requestToken || undefined,
  })
  // Push messages do not say which of the person's profiles they are for. With `isSideOfPost` the
  // post's screen derives it from the post.
  if (route?.type === 'post') return { ...route, isSideOfPost: true }
  if (route?.type === 'wallet') return { ...route, actsAs: 'oneself' }
  return route ?? { type: 'notifications' }
}

const ROUTE_FIELDS = ['type', 'post_id', 'postId', 'user_id', 'userId', 'story_id'].concat([
  'campaign_id',
  'campaignId',
  'requestToken',
])
/** Fields that only notifications about uploads have. */
const UPLOAD_FIELDS = ['taskId', 'kind', 'status']

/** The route of a pressed notification; `undefined` if its data names nothing to open. */
export function routeOfNotice(data: PushMessageData): DeepLinkRoute | undefined {
  if (data.type === 'LOCAL_UPLOAD_TASK') return { type: 'upload', kind: data.kind ?? 'post' }
  if (UPLOAD_FIELDS.some((name) => name in data)) return undefined
  return ROUTE_FIELDS.some((name) => data[name]) ? routeOfPush(data) : undefined
}
