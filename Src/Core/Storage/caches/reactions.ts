import { personId } from '@/Core/person'
import { recordIn } from '@/Core/readers'
import { type AnyRecord, isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { MOST_PEOPLE, patchCacheEntries, readCache, writeCacheEntry } from './cacheStorage'
import { CACHE_KEYS } from './keys'

/** The first people who reacted to a post; `type` is a kind of reaction or "ALL". */
export const cachePostReactions = (postId: Id, type: string, reactions: unknown[]): void =>
  writeCacheEntry(CACHE_KEYS.reactions, `${postId}_${type}`, reactions.slice(0, MOST_PEOPLE))

export function getCachedPostReactions<T = unknown>(postId: Id, type: string): T[] | null {
  const stored = readCache<T[]>(`${CACHE_KEYS.reactions}${postId}_${type}`)
  return Array.isArray(stored) ? stored : null
}

/** Changes a person in all lists of one post. */
export function patchReactionUserInCache(
  postId: Id,
  userId: Id,
  update: (user: AnyRecord) => AnyRecord,
): void {
  const isMeant = (reaction: unknown): reaction is AnyRecord =>
    isRecord(reaction) &&
    String(personId(reaction.user as AnyRecord) ?? reaction.userId) === String(userId)
  patchCacheEntries(`${CACHE_KEYS.reactions}${postId}_`, userId, (reactions) => {
    if (!Array.isArray(reactions) || !reactions.some(isMeant)) return reactions
    return reactions.map((reaction) =>
      isMeant(reaction) ? { ...reaction, user: update(recordIn(reaction.user)) } : reaction,
    )
  })
}
