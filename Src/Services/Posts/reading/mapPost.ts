import { parseImageUrl } from '@/Core/Network/baseUrls'
import { parseBoolean, parseNumber, readCount, readField, textOrEmpty } from '@/Core/parsers'
import type { Id } from '@/Core/types'
import { normalizeBackendTimestamp } from '@/Services/timestamps'
import { pickAuthorIdentity } from './postAuthor'
import { getPostCategory } from './postCategory'
import { POST_PATHS } from './postFields'
import {
  feelsOf,
  flickOf,
  getPrimaryMediaMeta,
  mediaOf,
  photoUrlsOf,
  readUrl,
  toPostMedia,
} from './postMedia'
import { toFeedMusic } from './postMusic'
import { toBloodRequest, toProductRequest } from './postRequests'
import { coloursOf, getPostTemplateType, parseBackgroundPostText } from './postTemplate'
import { normalizeReactionCounts, normalizeReactionTypeValue } from './reactions'
import type { BackendPost, FeedContest, FeedItem, SharedPostSummary } from './records'
import { validatePost } from './validatePost'

const isAdult = (post: BackendPost) => Boolean(post.is_18_plus || post.is18Plus)

/** A contest rank or score. The text "0" stands for none; the number 0 is a value. */
const numberOrNone = (value: unknown): number | undefined =>
  typeof value === 'number' ? value : parseNumber(value) || undefined

function toContest(contest: FeedContest | undefined): FeedContest | undefined {
  if (!contest) return undefined
  const { id, title, type, coverImage, status, endDate, allowedTypes } = contest
  return {
    id: textOrEmpty(id),
    title: textOrEmpty(title),
    type,
    coverImage: parseImageUrl(coverImage),
    status,
    endDate,
    allowedTypes,
  }
}

function toSharedPost(post: BackendPost | undefined): SharedPostSummary | undefined {
  if (!post) return undefined
  const media = mediaOf(post)
  const template = getPostTemplateType(post.type, media, post)
  const text = readField(post, POST_PATHS.contentOrDetails)
  const mediaSize = getPrimaryMediaMeta(post, media)
  const feels = feelsOf(post, media, mediaSize)
  const photos = photoUrlsOf(media)
  const picture = feels ? feels.videoThumbnail : readUrl(post, POST_PATHS.mediaUrl)
  return {
    id: readField<Id>(post, POST_PATHS.id) ?? '',
    postDetails:
      (template === 'backgroundPost' ? parseBackgroundPostText(text) : textOrEmpty(text)) ?? '',
    backgroundPostData: coloursOf(post, template),
    userDetails: pickAuthorIdentity(post),
    images: photos.length ? photos : picture ? [picture] : undefined,
    primaryMediaMeta: mediaSize,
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
  mediaSize: FeedItem['primaryMediaMeta'],
): Pick<FeedItem, 'flickData' | 'feelsData' | 'images'> {
  if (post.type === 'FLICK_THE_MOMENT' && media.length > 1) return { flickData: flickOf(media) }
  const feelsData = feelsOf(post, media, mediaSize)
  if (feelsData) return { feelsData }
  const photos = photoUrlsOf(media)
  const url = readUrl(post, POST_PATHS.mediaUrl)
  return { images: photos.length ? photos : url ? [url] : undefined }
}

function toFeedItem(post: BackendPost): FeedItem {
  const media = mediaOf(post)
  const template = getPostTemplateType(post.type, media, post)
  const postCategory = getPostCategory(post.type, post)
  const mediaSize = getPrimaryMediaMeta(post, media)
  const createdAt = normalizeBackendTimestamp(readField(post, POST_PATHS.createdAt))
  const likes = readCount(post, POST_PATHS.likes)
  const ownReaction = readField(post, POST_PATHS.reactionType)
  const fields = post as Partial<FeedItem>
  return {
    id: readField<Id>(post, POST_PATHS.id) ?? '',
    post_id: fields.post_id ?? undefined,
    createdAt: createdAt || undefined,
    visibility: fields.visibility,
    is_pinned: parseBoolean(readField(post, POST_PATHS.isPinned)) === true,
    contestRank: numberOrNone(post.contestRank),
    contestScore: numberOrNone(post.contestScore),
    contestUniqueCommenters: numberOrNone(post.contestUniqueCommenters),
    contestId: readField(post, POST_PATHS.contestId),
    contest: toContest(readField(post, POST_PATHS.contest)),
    categoryId: readField(post, POST_PATHS.categoryId),
    postTemplateType: template,
    postCategory,
    userDetails: pickAuthorIdentity(post),
    postDetails: parseBackgroundPostText(post.content) ?? textOrEmpty(post.content),
    likeCount: String(likes),
    commentCount: String(readCount(post, POST_PATHS.comments)),
    shareCount: String(readCount(post, POST_PATHS.shares)),
    voteCount: textOrEmpty(readField(post, POST_PATHS.votes) ?? 0),
    viewCount: textOrEmpty(readField(post, POST_PATHS.views) ?? 0),
    ...mediaFields(post, media, mediaSize),
    primaryMediaMeta: mediaSize,
    backgroundPostData: coloursOf(post, template),
    is_liked: fields.is_liked ?? false,
    is_contest_voted: fields.is_contest_voted ?? false,
    is_following: readField(post, POST_PATHS.isFollowing) ?? false,
    friendship_status: readField(post, POST_PATHS.friendship),
    reaction_counts: normalizeReactionCounts(
      readField(post, POST_PATHS.reactionCounts),
      likes,
      ownReaction,
    ),
    reaction_type: normalizeReactionTypeValue(ownReaction),
    music: toFeedMusic(post.music),
    originalPost: toSharedPost(readField(post, POST_PATHS.sharedPost)),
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
    return validatePost(toFeedItem(post as BackendPost))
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
