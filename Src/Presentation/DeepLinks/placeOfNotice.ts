import type { DeepLinkRoute } from './DeepLinkRoute'

/** What a notice says of the place that it is about, whether it was pushed or stands in the list. */
interface NoticeSubject {
  /** In capitals, such as "POST_LIKE". */
  kind: string
  actorId?: string
  postId?: string
  storyId?: string
  campaignId?: string
  /** Of a login that waits for an answer. */
  requestToken?: string
  /** The number of the page that it is for. */
  recipientPage?: number
}

type Place = (notice: NoticeSubject) => DeepLinkRoute | undefined

const to =
  (type: 'wallet' | 'verification'): Place =>
  () => ({ type })

/** No page asks for payouts or sends papers. */
const toOwn =
  (type: 'wallet' | 'verification'): Place =>
  () => ({ type, actsAs: 'oneself' })

/** What is told of somebody's post lies where they have posted it. */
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

/** Kinds that lead elsewhere than to their post, else to who has done it. */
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
  // It is answered in the list itself.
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
 * Where a pressed notice leads; nowhere when the list of notices is all there is to see. What is for a
 * page is seen as that page.
 */
export function placeOfNotice(notice: NoticeSubject): DeepLinkRoute | undefined {
  const place = Object.hasOwn(PLACES, notice.kind) ? PLACES[notice.kind] : undefined
  const route = (place ?? toSubject)(notice)
  return route && { actsAs: notice.recipientPage, ...route }
}
