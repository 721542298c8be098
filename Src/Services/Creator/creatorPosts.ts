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

const count = (text: string) => Number(text) || 0

export function creatorPostOf(post: FeedItem): CreatorPostSummary {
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
    views: count(post.viewCount),
    reactions: count(post.likeCount),
    comments: count(post.commentCount),
    shares: count(post.shareCount),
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
  const ranked = [...posts].sort((one, other) => (scores.get(other) ?? 0) - (scores.get(one) ?? 0))
  const top = ranked.splice(0, Math.ceil(posts.length / 3))
  const longest = Math.max(top.length, ranked.length)
  return Array.from({ length: longest }, (_, at) => [top[at], ranked[at]])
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
  isPart: boolean
}

const DAY_MS = 86_400_000

/** Adds up the figures of posts from the last `days`. `isAll`: the author has no other posts. */
export function figuresOf(
  { posts, isAll }: { posts: CreatorPostSummary[]; isAll: boolean },
  days: Period,
  now = serverNow(),
): CreatorFigures {
  const from = now - days * DAY_MS
  const counted = posts.filter(({ createdAt = '' }) => Date.parse(createdAt) >= from)
  const sum = (name: 'views' | 'reactions' | 'comments' | 'shares', among = counted) =>
    among.reduce((total, post) => total + post[name], 0)
  return {
    views: sum('views'),
    videoViews: sum(
      'views',
      counted.filter(({ kind }) => kind === 'video'),
    ),
    reactions: sum('reactions'),
    comments: sum('comments'),
    shares: sum('shares'),
    posts: counted.length,
    isPart: !isAll && posts.every((post) => post.isPinned || counted.includes(post)),
  }
}
