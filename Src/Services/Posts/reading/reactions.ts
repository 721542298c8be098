import { readCount, readField, textOrEmpty } from '@/Core/parsers'
import { POST_PATHS, REACTION_PATHS } from './postFields'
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
  commentReactions.find((kind) => kind === textOrEmpty(value).toUpperCase())

/** Normalises the name of a reaction, known to the app or not; `null` if there is none. */
export function normalizeReactionTypeValue(value: unknown): string | null {
  const name = textOrEmpty(value).trim().toUpperCase()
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
  const list = Array.isArray(value) ? value : readField(value, POST_PATHS.reactionCounts)
  const countByType = new Map<string, number>()
  for (const entry of Array.isArray(list) ? list : []) {
    const type = normalizeReactionTypeValue(readField(entry, REACTION_PATHS.name))
    const count = readCount(entry, REACTION_PATHS.count)
    if (type && count) countByType.set(type, (countByType.get(type) ?? 0) + count)
  }
  if (!countByType.size && total > 0)
    countByType.set(normalizeReactionTypeValue(ownReaction) ?? 'LOVE', total)
  return Array.from(countByType, ([type, count]) => ({ type, count }))
}
