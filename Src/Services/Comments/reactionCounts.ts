import { countOrZero, fieldPaths, readField } from '@/Core/parsers'
import { commentReactions, normalizeReactionType } from '@/Services/Posts/reading/reactions'
import type { ReactionCount, ReactionType } from '@/Services/Posts/reading/records'

const COUNT_PATHS = {
  lists: fieldPaths('reaction_counts reactionCounts reactions reaction_summary'),
  kind: fieldPaths('type reaction_type reactionType name label'),
  count: fieldPaths('count total value amount'),
  total: fieldPaths('like_count likeCount'),
  ownKind: fieldPaths('reaction_type reactionType'),
} as const

/** One entry for each known kind with a count above 0, the highest first. */
export function normalizeCommentReactionCounts(value: unknown): ReactionCount[] {
  const list = Array.isArray(value) ? value : readField(value, COUNT_PATHS.lists)
  const countByKind = new Map(commentReactions.map((kind) => [kind, 0]))
  for (const entry of Array.isArray(list) ? list : []) {
    const kind = normalizeReactionType(readField(entry, COUNT_PATHS.kind))
    const count = countOrZero(readField(entry, COUNT_PATHS.count))
    if (kind && count) countByKind.set(kind, (countByKind.get(kind) ?? 0) + count)
  }
  return Array.from(countByKind, ([type, count]) => ({ type, count }))
    .filter(({ count }) => count > 0)
    .sort((a, b) => b.count - a.count)
}

/** The viewer's kind of reaction: LOVE if the server sends no kind, LIKE for an unknown kind. */
export const parseOwnReaction = (comment: unknown): ReactionType =>
  normalizeReactionType(readField(comment, COUNT_PATHS.ownKind) ?? 'LOVE') ?? 'LIKE'

/**
 * A comment's reactions, counted by kind. If the server sends only a total, all of them count as
 * the viewer's kind (`parseOwnReaction`).
 */
export function getCommentReactionCounts(comment: unknown): ReactionCount[] {
  const counts = normalizeCommentReactionCounts(comment)
  const total = countOrZero(readField(comment, COUNT_PATHS.total))
  if (counts.length || !total) return counts
  return [{ type: parseOwnReaction(comment), count: total }]
}
