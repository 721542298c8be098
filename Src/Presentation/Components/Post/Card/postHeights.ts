import type { FeedItem, SharedPostSummary } from '@/Services/Posts/records'

const WIDEST = 16 / 9
const TALLEST = 0.8
const GAP = 2.8
const LETTERS_PER_LINE = 44

export const isLength = (value: unknown): value is number =>
  typeof value === 'number' && Number.isFinite(value) && value > 0

/** Width over height, within what a card shows without cropping a lot. */
export const normalizeFeedAspectRatio = (ratio: unknown): number =>
  isLength(ratio) ? Math.min(WIDEST, Math.max(TALLEST, ratio)) : WIDEST

export const computeFeedSingleMediaHeight = (width: number, ratio: unknown): number =>
  isLength(width) ? Math.round(width / normalizeFeedAspectRatio(ratio)) : 0

interface Grid {
  imageCount: number
  mediaWidth: number
  primaryAspectRatio?: unknown
}

/** The height of the usual arrangement of one or several pictures. */
export function computeDefaultPostMediaHeight(grid: Grid): number {
  const { imageCount, mediaWidth: width, primaryAspectRatio } = grid
  if (!isLength(width) || imageCount <= 0) return 0
  if (imageCount === 1) return computeFeedSingleMediaHeight(width, primaryAspectRatio)
  const half = (0.56 * width - GAP) / 2
  if (imageCount === 3) return Math.round(0.42 * width + GAP + half)
  if (imageCount <= 4) return Math.round(0.56 * width)
  return Math.round(0.42 * width + GAP + 0.21 * width)
}

type Scale = (length: number) => number

function captionHeight(text: string, mostLines: number, scale: Scale): number {
  const { length } = text.trim()
  if (!length) return 0
  const lines = Math.min(mostLines, Math.ceil(length / LETTERS_PER_LINE))
  return Math.round(scale(18) * lines + scale(12))
}

function mediaHeight(post: FeedItem, scale: Scale, width: number): number {
  switch (post.postTemplateType) {
    case 'feels':
      return computeFeedSingleMediaHeight(width, post.feelsData?.thumbnailMeta?.aspectRatio)
    case 'flick':
      return Math.round(0.7 * width)
    case 'backgroundPost':
      return scale(180)
  }
  return computeDefaultPostMediaHeight({
    imageCount: post.images?.length ?? 0,
    mediaWidth: width,
    primaryAspectRatio: post.primaryMediaMeta?.aspectRatio,
  })
}

function sharedMediaHeight(post: SharedPostSummary, scale: Scale, width: number): number {
  const { postTemplateType: template, feelsData, primaryMediaMeta, images } = post
  if (template === 'backgroundPost') return scale(124)
  if (template === 'flick') return 0.68 * width
  if (template === 'feels') {
    return computeFeedSingleMediaHeight(width, feelsData?.thumbnailMeta?.aspectRatio)
  }
  return images?.length
    ? computeFeedSingleMediaHeight(width, primaryMediaMeta?.aspectRatio)
    : scale(24)
}

function sharedHeight(post: SharedPostSummary, scale: Scale, width: number): number {
  const caption = captionHeight(post.postDetails, 3, scale)
  const media = sharedMediaHeight(post, scale, Math.max(0, width - 24))
  return Math.round(scale(52) + caption + media) + scale(12)
}

/** A row of the feed that is no post. */
interface MarkedRow {
  skeleton?: boolean
  trendingFeels?: boolean
  followerSuggetion?: boolean
}

/** How tall a row of the feed will be, told from its record alone. */
export function computePostItemHeight(
  row: FeedItem | MarkedRow,
  scale: Scale,
  width: number,
): number {
  const { skeleton, trendingFeels, followerSuggetion } = row as MarkedRow
  if (skeleton) return placeholderHeight(scale, width)
  if (trendingFeels) return Math.round(scale(260))
  if (followerSuggetion) return Math.round(scale(326))
  const post = row as FeedItem
  const { sponsoredMeta: ad } = post
  const hasButton = post.isSponsored && ad?.ctaLabel && ad.ctaKey !== 'NONE'
  const parts = [
    scale(218) + scale(68),
    post.blood_request ? scale(232) : post.product_request ? scale(218) : 0,
    post.postTemplateType === 'backgroundPost' ? 0 : captionHeight(post.postDetails, 7, scale),
    post.originalPost ? sharedHeight(post.originalPost, scale, width) : 0,
    hasButton ? scale(52) + scale(8) : 0,
    mediaHeight(post, scale, width),
  ]
  return Math.round(parts.reduce((sum, height) => sum + height, 0))
}

/** The height of the card that stands for a post while posts load. */
export const placeholderHeight = (scale: Scale, width: number): number =>
  Math.round(0.75 * width + scale(224))
