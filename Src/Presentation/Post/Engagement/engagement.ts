import type { FriendshipStatus } from '@/Core/types'
import type { Reactions } from '@/Services/Posts/lists/listChanges'
import type { FeedItem, ReactionCount } from '@/Services/Posts/reading/records'

export interface ReactionState {
  liked: boolean
  likeCount: number
  /** The viewer's reaction; `null` if they have not reacted. */
  reactionType: string | null
  reactionCounts: readonly ReactionCount[]
}

interface VoteState {
  voted: boolean
  voteCount: number
}

/** The counts of a post and what the viewer has done with it, as its card shows them. */
export interface Engagement extends ReactionState, VoteState {
  following: boolean
  friendship?: FriendshipStatus
  viewCount: number
  pinned: boolean
}

export const DEFAULT_REACTION = 'LOVE'
const NO_REACTIONS: readonly ReactionCount[] = []

/** Parses a count from a post's record; 0 if it is not a number. */
export const parseCount = (text: unknown): number => Number(text) || 0

export const readEngagement = (post: FeedItem): Engagement => ({
  liked: post.is_liked,
  likeCount: parseCount(post.likeCount),
  reactionType: post.is_liked ? (post.reaction_type?.toUpperCase() ?? DEFAULT_REACTION) : null,
  reactionCounts: post.reaction_counts ?? NO_REACTIONS,
  voted: post.is_contest_voted ?? false,
  voteCount: parseCount(post.voteCount),
  following: post.is_following,
  friendship: post.friendship_status,
  viewCount: parseCount(post.viewCount),
  pinned: post.is_pinned ?? false,
})

/** Converts reactions to the fields of a post's record. */
export const toPostFields = (reaction: ReactionState): Reactions => ({
  is_liked: reaction.liked,
  likeCount: String(reaction.likeCount),
  reaction_type: reaction.reactionType,
  reaction_counts: reaction.reactionCounts as ReactionCount[],
})

/**
 * Merges the list's new data into the card's `state`: only the fields that changed from `previous`
 * to `current`, so that what the viewer has just done is kept.
 */
export function mergeListChanges(
  state: Engagement,
  previous: Engagement,
  current: Engagement,
): Engagement {
  const changed = (Object.keys(current) as (keyof Engagement)[]).filter(
    (field) => current[field] !== previous[field],
  )
  return changed.length
    ? { ...state, ...Object.fromEntries(changed.map((field) => [field, current[field]])) }
    : state
}

function moveReaction(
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

/** The reactions after the viewer has chosen `newType`; `null` removes their reaction. */
export function applyReaction(
  { liked, likeCount, reactionType, reactionCounts }: ReactionState,
  newType: string | null,
): ReactionState {
  const previousType = liked ? reactionType : null
  const change = Number(newType !== null) - Number(liked)
  return {
    liked: newType !== null,
    likeCount: Math.max(0, likeCount + change),
    reactionType: newType,
    reactionCounts:
      previousType === newType
        ? reactionCounts
        : moveReaction(reactionCounts, previousType, newType),
  }
}

export const flipVote = ({ voted, voteCount }: VoteState): VoteState => ({
  voted: !voted,
  voteCount: Math.max(0, voteCount + (voted ? -1 : 1)),
})
