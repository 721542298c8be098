import { serverNow } from '@/Core/Network'
import type { Id } from '@/Core/types'
import type { FeedItem } from '@/Services/Posts/reading/records'

/** The part of a post that its author's dashboard needs. */
export interface CreatorPostSummary {
  id: Id
  /** The post's public id, which the list of earnings uses. */
  publicPostId?: Id
  caption?: string
  thumbnail?: string
  kind: 'flick' | 'video' | 'photo' | 'text'
  views: number
  reactions: number
  comments: number
  shares: number
  createdAt?: string
  /** The server lists a pinned post among the newest ones, whatever its age. */
  isPinned?: boolean
}

const toNumber = (text: string) => Number(text) || 0

export function toCreatorPost(post: FeedItem): CreatorPostSummary {
  const { id, post_id, postDetails, feelsData, flickData, images, media, createdAt } = post
  const kind = flickData ? 'flick' : feelsData ? 'video' : images?.length ? 'photo' : 'text'
  return {
    id,
    publicPostId: post_id,
    caption: postDetails.trim() || undefined,
    thumbnail:
      media?.find(({ thumbnail_url }) => thumbnail_url)?.thumbnail_url ??
      feelsData?.videoThumbnail ??
      flickData?.backImage ??
      images?.[0],
    kind,
    views: toNumber(post.viewCount),
    reactions: toNumber(post.likeCount),
    comments: toNumber(post.commentCount),
    shares: toNumber(post.shareCount),
    createdAt,
    isPinned: post.is_pinned,
  }
}

/** Shares weigh the most, then comments and reactions. Newer posts score slightly higher. */
function getCreatorPostEngagementScore(post: CreatorPostSummary): number {
  const { shares, comments, reactions, views, createdAt = '' } = post
  const age = Date.parse(createdAt) || 0
  return shares * 5 + comments * 4 + reactions * 3 + views * 0.02 + age * 1e-9
}

/** Alternates the best third with the others, so that the good posts don't all come first. */
export function mixCreatorPostsForDashboard(posts: CreatorPostSummary[]): CreatorPostSummary[] {
  if (posts.length <= 2) return posts
  const scores = new Map(posts.map((post) => [post, getCreatorPostEngagementScore(post)]))
  const remaining = [...posts].sort((a, b) => (scores.get(b) ?? 0) - (scores.get(a) ?? 0))
  const top = remaining.splice(0, Math.ceil(posts.length / 3))
  const maxLength = Math.max(top.length, remaining.length)
  return Array.from({ length: maxLength }, (_, i) => [top[i], remaining[i]])
    .flat()
    .filter((post) => post !== undefined)
}

export const PERIODS = [7, 28, 90] as const
export type Period = (typeof PERIODS)[number]

export interface CreatorFigures {
  views: number
  videoViews: number
  reactions: number
  comments: number
  shares: number
  /** How many posts the figures are counted from. */
  posts: number
  /** Whether posts of the period may be missing, since only the newest ones are loaded. */
  isIncomplete: boolean
}

const DAY_MS = 86_400_000

/**
 * Adds up the figures of posts from the last `days`. `isComplete`: the author has no others. If
 * there are others and even the oldest of `posts` is that recent, some may be missing:
 * `isIncomplete`. Pinned posts do not count for this, as they come first however old they are.
 */
export function sumFigures(
  { posts, isComplete }: { posts: CreatorPostSummary[]; isComplete: boolean },
  days: Period,
  now = serverNow(),
): CreatorFigures {
  const startTime = now - days * DAY_MS
  const postsInPeriod = posts.filter(({ createdAt = '' }) => Date.parse(createdAt) >= startTime)
  const sum = (name: 'views' | 'reactions' | 'comments' | 'shares', summed = postsInPeriod) =>
    summed.reduce((total, post) => total + post[name], 0)
  return {
    views: sum('views'),
    videoViews: sum(
      'views',
      postsInPeriod.filter(({ kind }) => kind === 'video'),
    ),
    reactions: sum('reactions'),
    comments: sum('comments'),
    shares: sum('shares'),
    posts: postsInPeriod.length,
    isIncomplete:
      !isComplete && posts.every((post) => post.isPinned || postsInPeriod.includes(post)),
  }
}
