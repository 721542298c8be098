import type { Actor } from '@/Core/ActiveProfile/actor'
import type { Engagement } from '@/Presentation/Post/Engagement/engagement'
import { pageOf } from '@/Services/Posts/reading/postAuthor'
import type { FeedItem, FeedUserDetails } from '@/Services/Posts/reading/records'

/** A page and a person can have one number: a page's post belongs to who acts as that page. */
export function isOwnPost(
  author: FeedUserDetails,
  { userId, isPage, ids }: Pick<Actor, 'userId' | 'isPage' | 'ids'>,
): boolean {
  const page = pageOf(author)
  if (page) return isPage && ids.includes(page)
  return !!userId && String(author.userId ?? '') === userId
}

export const mayOfferFollow = (isOwn: boolean, { friendship }: Pick<Engagement, 'friendship'>) =>
  !isOwn && friendship !== 'friends'

export const isContestPost = ({ contest, contestId }: Pick<FeedItem, 'contest' | 'contestId'>) =>
  Boolean(contest?.id || contestId)

type BodyKind = 'video' | 'flick' | 'colour' | 'photos'

/** What stands between the caption and the rows below, if anything does. */
export function bodyKindOf({
  postTemplateType: template,
  originalPost,
  images,
  feelsData,
  flickData,
}: Pick<FeedItem, 'postTemplateType' | 'originalPost' | 'images' | 'feelsData' | 'flickData'>):
  | BodyKind
  | undefined {
  if (template === 'backgroundPost') return 'colour'
  if (template === 'flick' && flickData) return 'flick'
  // The box of the shared post has the pictures.
  if (originalPost) return undefined
  if (feelsData) return 'video'
  return images?.length ? 'photos' : undefined
}

/** Whether a post only passes on another that is gone, or that the viewer may not see. */
export const sharesNothing = (post: FeedItem): boolean =>
  post.postTemplateType === 'default' &&
  !post.postDetails.trim() &&
  !post.originalPost &&
  !post.media?.length &&
  !bodyKindOf(post) &&
  !post.blood_request &&
  !post.product_request

/** Short videos are watched for time only since the server counts it. */
const WATCH_TIME_SINCE = Date.parse('2026-03-01T00:00:00.000Z')

export const countsWatchTime = ({
  postTemplateType,
  createdAt = '',
}: Pick<FeedItem, 'postTemplateType' | 'createdAt'>): boolean =>
  postTemplateType === 'feels' && Date.parse(createdAt) >= WATCH_TIME_SINCE

export interface CallToAction {
  key: string
  label: string
  /** Where a press leads, for all but following and messages. */
  address?: string
}

/** The button that an advertiser put under the post. */
export function callToActionOf(
  { isSponsored, sponsoredMeta }: Pick<FeedItem, 'isSponsored' | 'sponsoredMeta'>,
  isOwn: boolean,
): CallToAction | undefined {
  const { ctaKey: key = '', ctaLabel: label, ctaUrl } = sponsoredMeta ?? {}
  const address = ctaUrl?.trim()
  if (!isSponsored || !label || key === 'NONE') return undefined
  if (key === 'FOLLOW' && isOwn) return undefined
  return key === 'FOLLOW' || key === 'SEND_MESSAGE' || address ? { key, label, address } : undefined
}
