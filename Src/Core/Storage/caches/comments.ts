import type { Id } from '@/Core/types'
import { readCache, writeCacheEntry } from './cacheStorage'
import { CACHE_KEYS } from './keys'

export const cachePostComments = (postId: Id, comments: unknown[]): void =>
  writeCacheEntry(CACHE_KEYS.comments, postId, comments)

export function getCachedPostComments<T = unknown>(postId: Id): T[] | null {
  const stored = readCache<T[]>(CACHE_KEYS.comments + postId)
  return Array.isArray(stored) ? stored : null
}
