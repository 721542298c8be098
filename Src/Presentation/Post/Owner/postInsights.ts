import { type Engagement, parseCount } from '@/Presentation/Post/Engagement/engagement'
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
  engagement: Pick<Engagement, 'voteCount' | 'likeCount' | 'viewCount' | 'reactionCounts'>,
  totalWatchTimeSeconds: number,
): PostInsights {
  const reactionBreakdown = engagement.reactionCounts
    .filter(({ count }) => count > 0)
    .sort((a, b) => b.count - a.count)
  const countedReactions = reactionBreakdown.reduce((sum, { count }) => sum + count, 0)

  const parsedComments = parseCount(post.commentCount)
  const parsedShares = parseCount(post.shareCount)
  const totalReactions = Math.max(engagement.likeCount, countedReactions)
  const totalEngagement = totalReactions + parsedComments + parsedShares + engagement.voteCount
  const isReachEstimated = engagement.viewCount <= 0
  const reach = isReachEstimated ? totalEngagement : engagement.viewCount
  return {
    parsedComments,
    parsedShares,
    parsedVotes: engagement.voteCount,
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
