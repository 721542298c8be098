import { first, firstCount, textOf } from '@/Core/readers'
import { POST, REACTION } from './postFields'
import type { ReactionCount, ReactionType } from './records'

/** All reactions, in the order in which they are offered for comments. */
export const commentReactions: readonly ReactionType[] = [
  'LIKE',
  'LOVE',
  'CARE',
  'HAHA',
  'WOW',
  'SAD',
  'ANGRY',
]

/** Finds a reaction by name, ignoring case; `undefined` if this app version does not know it. */
export const normalizeReactionType = (value: unknown): ReactionType | undefined =>
  commentReactions.find((kind) => kind === textOf(value).toUpperCase())

/** Normalises the name of a reaction, known to the app or not; `null` if there is none. */
export function normalizeReactionTypeValue(value: unknown): string | null {
  const name = textOf(value).trim().toUpperCase()
  return name === 'FAV' || name === 'FAVORITE' ? 'LOVE' : name || null
}

/**
 * The count of each reaction, without zeros. If the server sends only a total, all are assumed to
 * be of the same type as the viewer's own reaction, or LOVE if the viewer has not reacted.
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
