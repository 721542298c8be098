import { countOf, type Engagement } from '@/Presentation/Post/Engagement/engagement'
import type { FeedItem, ReactionCount } from '@/Services/Posts/reading/records'

/** Analytics of a post, computed from the counts on its card. */
interface PostInsights {
  parsedComments: number
  parsedShares: number
  parsedVotes: number
  totalReactions: number
  totalEngagement: number
  /** The number of views, or of interactions if no views were counted. */
  reach: number
  isReachEstimated: boolean
  /** In percent, at most 100. */
  engagementRate: number
  /** Highest first. */
  reactionBreakdown: ReactionCount[]
  totalWatchTimeSeconds: number
  avgWatchSeconds: number
}

export function postInsights(
  post: Pick<FeedItem, 'commentCount' | 'shareCount'>,
  now: Pick<Engagement, 'voteCount' | 'likeCount' | 'viewCount' | 'reactionCounts'>,
  totalWatchTimeSeconds: number,
): PostInsights {
  const reactionBreakdown = now.reactionCounts
    .filter(({ count }) => count > 0)
    .sort((one, other) => other.count - one.count)
  const reacted = reactionBreakdown.reduce((sum, { count }) => sum + count, 0)

  const parsedComments = countOf(post.commentCount)
  const parsedShares = countOf(post.shareCount)
  const totalReactions = Math.max(now.likeCount, reacted)
  const totalEngagement = totalReactions + parsedComments + parsedShares + now.voteCount
  const isReachEstimated = now.viewCount <= 0
  const reach = isReachEstimated ? totalEngagement : now.viewCount
  return {
    parsedComments,
    parsedShares,
    parsedVotes: now.voteCount,
    totalReactions,
    totalEngagement,
    reach,
    isReachEstimated,
    engagementRate: reach > 0 ? Math.min(100, (totalEngagement / reach) * 100) : 0,
    reactionBreakdown,
    totalWatchTimeSeconds,
    avgWatchSeconds: reach > 0 ? totalWatchTimeSeconds / reach : 0,
  }
}
