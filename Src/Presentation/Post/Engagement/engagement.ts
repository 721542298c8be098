import type { FriendshipStatus } from '@/Core/types'
import type { Reactions } from '@/Services/Posts/lists/listChanges'
import type { FeedItem, ReactionCount } from '@/Services/Posts/reading/records'

export interface ReactionState {
  liked: boolean
  likeCount: number
  /** The viewer's kind; none while they have not reacted. */
  reactionType: string | null
  reactionCounts: readonly ReactionCount[]
}

interface VoteState {
  voted: boolean
  voteCount: number
}

/** What people have done with a post, as its card shows it. */
export interface Engagement extends ReactionState, VoteState {
  following: boolean
  friendship?: FriendshipStatus
  viewCount: number
  pinned: boolean
}

export const DEFAULT_REACTION = 'LOVE'
const NO_REACTIONS: readonly ReactionCount[] = []

/** A count as the records hold it, as a number; what is no number counts as none. */
export const countOf = (text: unknown): number => Number(text) || 0

export const engagementOf = (post: FeedItem): Engagement => ({
  liked: post.is_liked,
  likeCount: countOf(post.likeCount),
  reactionType: post.is_liked ? (post.reaction_type?.toUpperCase() ?? DEFAULT_REACTION) : null,
  reactionCounts: post.reaction_counts ?? NO_REACTIONS,
  voted: post.is_contest_voted ?? false,
  voteCount: countOf(post.voteCount),
  following: post.is_following,
  friendship: post.friendship_status,
  viewCount: countOf(post.viewCount),
  pinned: post.is_pinned ?? false,
})

/** The same in the words of a post's record. */
export const toRecord = (reaction: ReactionState): Reactions => ({
  is_liked: reaction.liked,
  likeCount: String(reaction.likeCount),
  reaction_type: reaction.reactionType,
  reaction_counts: reaction.reactionCounts as ReactionCount[],
})

/** The list's copy wins where it has changed; the rest keeps what the viewer did a moment ago. */
export function followList(own: Engagement, before: Engagement, now: Engagement): Engagement {
  const changed = (Object.keys(now) as (keyof Engagement)[]).filter(
    (field) => now[field] !== before[field],
  )
  return changed.length
    ? { ...own, ...Object.fromEntries(changed.map((field) => [field, now[field]])) }
    : own
}

function moved(
  counts: readonly ReactionCount[],
  from: string | null,
  to: string | null,
): ReactionCount[] {
  const entries =
    counts.some(({ type }) => type === to) || !to ? counts : [...counts, { type: to, count: 0 }]
  return entries
    .map(({ type, count }) => ({
      type,
      count: count + Number(type === to) - Number(type === from),
    }))
    .filter(({ count }) => count > 0)
}

/** After the viewer reacts with a kind, or takes their reaction back. */
export function withReaction(
  { liked, likeCount, reactionType, reactionCounts }: ReactionState,
  kind: string | null,
): ReactionState {
  const had = liked ? reactionType : null
  const change = Number(kind !== null) - Number(liked)
  return {
    liked: kind !== null,
    likeCount: Math.max(0, likeCount + change),
    reactionType: kind,
    reactionCounts: had === kind ? reactionCounts : moved(reactionCounts, had, kind),
  }
}

export const withVote = ({ voted, voteCount }: VoteState): VoteState => ({
  voted: !voted,
  voteCount: Math.max(0, voteCount + (voted ? -1 : 1)),
})
