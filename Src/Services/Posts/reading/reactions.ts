import { first, firstCount, textOf } from '@/Core/readers'
import { POST, REACTION } from './postFields'
import type { ReactionCount, ReactionType } from './records'

/** All kinds, in the order in which comments have them. */
export const commentReactions: readonly ReactionType[] = [
  'LIKE',
  'LOVE',
  'CARE',
  'HAHA',
  'WOW',
  'SAD',
  'ANGRY',
]

/** A kind that this version of the app knows, written in any case. */
export const normalizeReactionType = (value: unknown): ReactionType | undefined =>
  commentReactions.find((kind) => kind === textOf(value).toUpperCase())

/** The name of a reaction as the app writes it; null when there is none. */
export function normalizeReactionTypeValue(value: unknown): string | null {
  const name = textOf(value).trim().toUpperCase()
  return name === 'FAV' || name === 'FAVORITE' ? 'LOVE' : name || null
}

/**
 * One entry for each kind with a count above 0. Where the server sent only a total, all of it
 * counts as the viewer's own kind.
 */
export function normalizeReactionCounts(
  value: unknown,
  total: number,
  ownReaction?: unknown,
): ReactionCount[] {
  const list = Array.isArray(value) ? value : first(value, POST.reactionCounts)
  const sums = new Map<string, number>()
  for (const entry of Array.isArray(list) ? list : []) {
    const type = normalizeReactionTypeValue(first(entry, REACTION.name))
    const count = firstCount(entry, REACTION.count)
    if (type && count) sums.set(type, (sums.get(type) ?? 0) + count)
  }
  if (!sums.size && total > 0) sums.set(normalizeReactionTypeValue(ownReaction) ?? 'LOVE', total)
  return Array.from(sums, ([type, count]) => ({ type, count }))
}
