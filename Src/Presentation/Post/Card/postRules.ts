import type { Actor } from '@/Core/ActiveProfile/actor'
import type { Engagement } from '@/Presentation/Post/Engagement/engagement'
import { pageIdOf } from '@/Services/Posts/reading/postAuthor'
import type { FeedItem, FeedUserDetails } from '@/Services/Posts/reading/records'

/**
 * Whether the post is by the signed-in person or by the page that they act as. Never compares a
 * page's id with a person's, as these can be the same.
 */
export function isOwnPost(
  author: FeedUserDetails,
  { userId, isPage, ids: actorIds }: Pick<Actor, 'userId' | 'isPage' | 'ids'>,
): boolean {
  const pageId = pageIdOf(author)
  if (pageId) return isPage && actorIds.includes(pageId)
  return !!userId && String(author.userId ?? '') === userId
}

export const mayOfferFollow = (isOwn: boolean, { friendship }: Pick<Engagement, 'friendship'>) =>
  !isOwn && friendship !== 'friends'

export const isContestPost = ({ contest, contestId }: Pick<FeedItem, 'contest' | 'contestId'>) =>
  Boolean(contest?.id || contestId)

type BodyKind = 'video' | 'flick' | 'colour' | 'photos'

/** Which media a post has, or "colour" for a text on a coloured background; `undefined`: none. */
export function getBodyKind({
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
  // A share has no photos or video of its own: those of the original are in `ResharedBox`.
  if (originalPost) return undefined
  if (feelsData) return 'video'
  return images?.length ? 'photos' : undefined
}

/** Whether the post consists only of a shared one that is deleted or hidden from the viewer. */
export const isEmptyShare = (post: FeedItem): boolean =>
  post.postTemplateType === 'default' &&
  !post.postDetails.trim() &&
  !post.originalPost &&
  !post.media?.length &&
  !getBodyKind(post) &&
  !post.blood_request &&
  !post.product_request

/** Watch time is recorded only for short videos that were posted since this date. */
const WATCH_TIME_SINCE = Date.parse('2026-03-01T00:00:00.000Z')

export const isWatchTimeRecorded = ({
  postTemplateType,
  createdAt = '',
}: Pick<FeedItem, 'postTemplateType' | 'createdAt'>): boolean =>
  postTemplateType === 'feels' && Date.parse(createdAt) >= WATCH_TIME_SINCE

export interface CallToAction {
  key: string
  label: string
  /** The URL that a press opens. Not needed for `FOLLOW` and `SEND_MESSAGE`. */
  url?: string
}

/**
 * The advertiser's button under a sponsored post. `undefined`: the advertiser set none, its URL is
 * missing, or it is "Follow" on the viewer's own post.
 */
export function getCallToAction(
  { isSponsored, sponsoredMeta }: Pick<FeedItem, 'isSponsored' | 'sponsoredMeta'>,
  isOwn: boolean,
): CallToAction | undefined {
  const { ctaKey: key = '', ctaLabel: label, ctaUrl } = sponsoredMeta ?? {}
  const url = ctaUrl?.trim()
  if (!isSponsored || !label || key === 'NONE') return undefined
  if (key === 'FOLLOW' && isOwn) return undefined
  return key === 'FOLLOW' || key === 'SEND_MESSAGE' || url ? { key, label, url } : undefined
}
