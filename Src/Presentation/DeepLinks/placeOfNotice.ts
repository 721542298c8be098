import type { DeepLinkRoute } from './DeepLinkRoute'

/** The fields of a notification, or of a push message, that tell what to open. */
interface NoticeSubject {
  /** In capitals, such as "POST_LIKE". */
  kind: string
  actorId?: string
  postId?: string
  storyId?: string
  campaignId?: string
  /** The token of a login that waits for approval. */
  requestToken?: string
  /** The id of the page that the notification is for. `undefined`: for the user, or unknown. */
  recipientPage?: number
}

type Place = (notice: NoticeSubject) => DeepLinkRoute | undefined

const to =
  (type: 'wallet' | 'verification'): Place =>
  () => ({ type })

/** Opens the user's own wallet or verification: pages get no payouts and submit no documents. */
const toOwn =
  (type: 'wallet' | 'verification'): Place =>
  () => ({ type, actsAs: 'oneself' })

/** Opens the profile on which the recipient's post appears: their own or their page's. */
const toAuthor: Place = ({ recipientPage }) =>
  recipientPage ? { type: 'page', pageId: String(recipientPage) } : { type: 'myProfile' }

const toActor: Place = ({ actorId }) => (actorId ? { type: 'profile', userId: actorId } : undefined)
const toSubject: Place = (notice) =>
  notice.postId ? { type: 'post', postId: notice.postId } : toActor(notice)
const toComments =
  (opensComments: 'all' | 'answers'): Place =>
  (notice) => {
    const place = toSubject(notice)
    return place?.type === 'post' ? { ...place, opensComments } : place
  }
const toCampaign: Place = ({ campaignId, postId }) => ({ type: 'adCampaign', campaignId, postId })

/** Routes by kind. Other kinds open their post, or else the profile of the person who acted. */
const PLACES: Record<string, Place> = {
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
  MONETIZATION_RESTRICTED: to('wallet'),
  MONETIZATION_WARNING: to('wallet'),
  // Opens nothing: the user answers the invitation in the list of notifications.
  PAGE_ACCESS_INVITE: () => undefined,
  POST_BLOCKED: toAuthor,
  POST_PUBLISHED: toAuthor,
  POST_REVIEW_REQUIRED: toAuthor,
  POST_UPLOAD_QUEUED: toAuthor,
  RECHARGE_APPROVED: to('wallet'),
  RECHARGE_DECLINED: to('wallet'),
  STORY_REACTION: (notice) =>
    notice.storyId ? { type: 'story', storyId: notice.storyId } : toSubject(notice),
  VERIFICATION_APPROVED: to('verification'),
  VERIFICATION_REJECTED: toOwn('verification'),
  VERIFICATION_RESUBMIT: toOwn('verification'),
  WITHDRAWAL_APPROVED: toOwn('wallet'),
  WITHDRAWAL_PAID: toOwn('wallet'),
  WITHDRAWAL_REJECTED: toOwn('wallet'),
}

/**
 * The route that a pressed notification opens; `undefined` if there is nothing to open. If a page
 * was notified, that page is the actor, unless the place is always the user's own (`toOwn`).
 */
export function placeOfNotice(notice: NoticeSubject): DeepLinkRoute | undefined {
  const place = Object.hasOwn(PLACES, notice.kind) ? PLACES[notice.kind] : undefined
  const route = (place ?? toSubject)(notice)
  return route && { actsAs: notice.recipientPage, ...route }
}
