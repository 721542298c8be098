import { pictureIn } from '@/Core/Network/addresses'
import { first, firstCount, flag, number, textOf } from '@/Core/readers'
import type { Id } from '@/Core/types'
import { normalizeBackendTimestamp } from '@/Services/timestamps'
import { pickAuthorIdentity } from './postAuthor'
import { getPostCategory } from './postCategory'
import { POST } from './postFields'
import {
  feelsOf,
  flickOf,
  getPrimaryMediaMeta,
  mediaOf,
  photosOf,
  toPostMedia,
  urlAt,
} from './postMedia'
import { toFeedMusic } from './postMusic'
import { toBloodRequest, toProductRequest } from './postRequests'
import { coloursOf, getPostTemplateType, parseBackgroundPostText } from './postTemplate'
import { normalizeReactionCounts, normalizeReactionTypeValue } from './reactions'
import type { BackendPost, FeedContest, FeedItem, SharedPostSummary } from './records'
import { usablePost } from './usablePost'

const isAdult = (post: BackendPost) => Boolean(post.is_18_plus || post.is18Plus)

/** A contest rank or score. The text "0" stands for none; the number 0 is a value. */
const numberOrNone = (value: unknown): number | undefined =>
  typeof value === 'number' ? value : number(value) || undefined

function toContest(contest: FeedContest | undefined): FeedContest | undefined {
  if (!contest) return undefined
  const { id, title, type, coverImage, status, endDate, allowedTypes } = contest
  return {
    id: textOf(id),
    title: textOf(title),
    type,
    coverImage: pictureIn(coverImage),
    status,
    endDate,
    allowedTypes,
  }
}

function toSharedPost(post: BackendPost | undefined): SharedPostSummary | undefined {
  if (!post) return undefined
  const media = mediaOf(post)
  const template = getPostTemplateType(post.type, media, post)
  const text = first(post, POST.sharedText)
  const size = getPrimaryMediaMeta(post, media)
  const feels = feelsOf(post, media, size)
  const photos = photosOf(media)
  const picture = feels ? feels.videoThumbnail : urlAt(post, POST.mediaUrl)
  return {
    id: first<Id>(post, POST.id) ?? '',
    postDetails:
      (template === 'backgroundPost' ? parseBackgroundPostText(text) : textOf(text)) ?? '',
    backgroundPostData: coloursOf(post, template),
    userDetails: pickAuthorIdentity(post),
    images: photos.length ? photos : picture ? [picture] : undefined,
    primaryMediaMeta: size,
    postTemplateType: template,
    flickData: template === 'flick' ? flickOf(media) : undefined,
    feelsData: template === 'feels' ? feels : undefined,
    is_18_plus: isAdult(post),
  }
}

/** A post has one kind of media to show: a Flick's two photos, a video, or photos. */
function mediaFields(
  post: BackendPost,
  media: BackendPost[],
  size: FeedItem['primaryMediaMeta'],
): Pick<FeedItem, 'flickData' | 'feelsData' | 'images'> {
  if (post.type === 'FLICK_THE_MOMENT' && media.length > 1) return { flickData: flickOf(media) }
  const feelsData = feelsOf(post, media, size)
  if (feelsData) return { feelsData }
  const photos = photosOf(media)
  const url = urlAt(post, POST.mediaUrl)
  return { images: photos.length ? photos : url ? [url] : undefined }
}

function toFeedItem(post: BackendPost): FeedItem {
  const media = mediaOf(post)
  const template = getPostTemplateType(post.type, media, post)
  const postCategory = getPostCategory(post.type, post)
  const size = getPrimaryMediaMeta(post, media)
  const createdAt = normalizeBackendTimestamp(first(post, POST.createdAt))
  const likes = firstCount(post, POST.likes)
  const ownReaction = first(post, POST.reactionType)
  const fields = post as Partial<FeedItem>
  return {
    id: first<Id>(post, POST.id) ?? '',
    post_id: fields.post_id ?? undefined,
    createdAt: createdAt || undefined,
    visibility: fields.visibility,
    is_pinned: flag(first(post, POST.isPinned)) === true,
    contestRank: numberOrNone(post.contestRank),
    contestScore: numberOrNone(post.contestScore),
    contestUniqueCommenters: numberOrNone(post.contestUniqueCommenters),
    contestId: first(post, POST.contestId),
    contest: toContest(first(post, POST.contest)),
    categoryId: first(post, POST.categoryId),
    postTemplateType: template,
    postCategory,
    userDetails: pickAuthorIdentity(post),
    postDetails: parseBackgroundPostText(post.content) ?? textOf(post.content),
    likeCount: String(likes),
    commentCount: String(firstCount(post, POST.comments)),
    shareCount: String(firstCount(post, POST.shares)),
    voteCount: textOf(first(post, POST.votes) ?? 0),
    viewCount: textOf(first(post, POST.views) ?? 0),
    ...mediaFields(post, media, size),
    primaryMediaMeta: size,
    backgroundPostData: coloursOf(post, template),
    is_liked: fields.is_liked ?? false,
    is_contest_voted: fields.is_contest_voted ?? false,
    is_following: first(post, POST.isFollowing) ?? false,
    friendship_status: first(post, POST.friendship),
    reaction_counts: normalizeReactionCounts(first(post, POST.reactionCounts), likes, ownReaction),
    reaction_type: normalizeReactionTypeValue(ownReaction),
    music: toFeedMusic(post.music),
    originalPost: toSharedPost(first(post, POST.sharedPost)),
    is_18_plus: isAdult(post),
    isSponsored: Boolean(post.isSponsored),
    sponsoredMeta: fields.sponsoredMeta,
    moderation_status: fields.moderation_status,
    content_removal_reason: fields.content_removal_reason,
    blood_request: toBloodRequest(post),
    product_request: toProductRequest(post, postCategory),
    media: Array.isArray(post.media) ? media.map(toPostMedia) : undefined,
  }
}

/** The app's record of a server post, or null for a post that cannot be read. */
export function mapBackendPostToFeedItem(post: unknown): FeedItem | null {
  try {
    return usablePost(toFeedItem(post as BackendPost))
  } catch (error) {
    console.error('Error mapping post:', error)
    return null
  }
}

/** Maps a page of server posts. Drops those without an id, as no action would work on them. */
export const mapBackendPosts = (posts: unknown): FeedItem[] =>
  (Array.isArray(posts) ? posts : [])
    .map(mapBackendPostToFeedItem)
    .filter((item) => item !== null)
    .filter((item) => getFeedItemStableKey(item) !== '')

/** Identifies a post in lists, caches and saved posts. */
export const getFeedItemStableKey = (item: Partial<Pick<FeedItem, 'id' | 'post_id'>>): string =>
  String(item.post_id ?? item.id ?? '')
