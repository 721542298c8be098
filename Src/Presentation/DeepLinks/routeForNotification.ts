import type { DeepLinkRoute } from './DeepLinkRoute'

/** The fields of a notification, or of a push message, that tell what to open. */
interface NotificationSubject {
  /** In capitals, such as "POST_LIKE". */
  kind: string
  actorId?: string
  postId?: string
  storyId?: string
  campaignId?: string
  /** The token of a login that waits for approval. */
  requestToken?: string
  /** The id of the page that the notification is for. `undefined`: for the user, or unknown. */
  notifiedPageId?: number
}

type RouteBuilder = (subject: NotificationSubject) => DeepLinkRoute | undefined

const toScreen =
  (type: 'wallet' | 'verification'): RouteBuilder =>
  () => ({ type })

/** Opens the user's own wallet or verification: pages get no payouts and submit no documents. */
const toOwnScreen =
  (type: 'wallet' | 'verification'): RouteBuilder =>
  () => ({ type, actsAs: 'oneself' })

/** Opens the profile on which the recipient's post appears: their own or their page's. */
const toAuthor: RouteBuilder = ({ notifiedPageId }) =>
  notifiedPageId ? { type: 'page', pageId: String(notifiedPageId) } : { type: 'myProfile' }

const toActor: RouteBuilder = ({ actorId }) =>
  actorId ? { type: 'profile', userId: actorId } : undefined
const toSubject: RouteBuilder = (subject) =>
  subject.postId ? { type: 'post', postId: subject.postId } : toActor(subject)
const toComments =
  (opensComments: 'all' | 'answers'): RouteBuilder =>
  (subject) => {
    const route = toSubject(subject)
    return route?.type === 'post' ? { ...route, opensComments } : route
  }
const toCampaign: RouteBuilder = ({ campaignId, postId }) => ({
  type: 'adCampaign',
  campaignId,
  postId,
})

/** Routes by kind. Other kinds open their post, or else the profile of the person who acted. */
const ROUTES: Record<string, RouteBuilder> = {
  AD_CAMPAIGN_ACTIVITY: toCampaign,
  AD_CAMPAIGN_COMPLETED: toCampaign,
  COMMENT: toComments('all'),
  COMMENT_REPLY: toComments('answers'),
  DEVICE_APPROVAL_REQUEST: ({ requestToken }) =>
    requestToken
      ? { type: 'deviceSecurity', requestToken }
      : { type: 'deviceSecurity', opensLatest: true },
  FRIEND_REQUEST: toActor,
  FRIEND_REQUEST_ACCEPTED: toActor,
  MESSAGE: ({ actorId }) => ({ type: 'message', writer: actorId }),
  MONETIZATION_RESTRICTED: toScreen('wallet'),
  MONETIZATION_WARNING: toScreen('wallet'),
  // Opens nothing: the user answers the invitation in the list of notifications.
  PAGE_ACCESS_INVITE: () => undefined,
  POST_BLOCKED: toAuthor,
  POST_PUBLISHED: toAuthor,
  POST_REVIEW_REQUIRED: toAuthor,
  POST_UPLOAD_QUEUED: toAuthor,
  RECHARGE_APPROVED: toScreen('wallet'),
  RECHARGE_DECLINED: toScreen('wallet'),
  STORY_REACTION: (subject) =>
    subject.storyId ? { type: 'story', storyId: subject.storyId } : toSubject(subject),
  VERIFICATION_APPROVED: toScreen('verification'),
  VERIFICATION_REJECTED: toOwnScreen('verification'),
  VERIFICATION_RESUBMIT: toOwnScreen('verification'),
  WITHDRAWAL_APPROVED: toOwnScreen('wallet'),
  WITHDRAWAL_PAID: toOwnScreen('wallet'),
  WITHDRAWAL_REJECTED: toOwnScreen('wallet'),
}

/**
 * The route that a pressed notification opens; `undefined` if there is nothing to open. If a page
 * was notified, that page is the actor, unless the screen is always the user's own (`toOwnScreen`).
 */
export function routeForNotification(subject: NotificationSubject): DeepLinkRoute | undefined {
  const buildRoute = Object.hasOwn(ROUTES, subject.kind) ? ROUTES[subject.kind] : undefined
  const route = (buildRoute ?? toSubject)(subject)
  return route && { actsAs: subject.notifiedPageId, ...route }
}
