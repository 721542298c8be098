import type { Id } from '@/Core/types'
import { readCache, removeCacheKey, writeCache } from './cacheStorage'
import { CACHE_KEYS } from './keys'

const MOST_WATCHED = 500

/** Caches the short videos that the pager shows first, before the server responds. */
export const cacheFeels = (entries: unknown[]): void => writeCache(CACHE_KEYS.feels, entries)
export const getCachedFeels = <T = unknown>(): T[] | null => readCache<T[]>(CACHE_KEYS.feels)

/** When the "trending" short videos were last loaded; 0 if never. */
export const feelsTime = (): number => Number(readCache(CACHE_KEYS.feelsTime)) || 0
export const noteFeelsTime = (): void => writeCache(CACHE_KEYS.feelsTime, Date.now())

const watchedIds = () => {
  const stored = readCache<Id[]>(CACHE_KEYS.watchedFeelIds)
  return Array.isArray(stored) ? stored : []
}

export function trackWatchedFeelIds(ids: Id[]): void {
  const former = watchedIds()
  const all = [...new Set([...former, ...ids])]
  if (all.length > former.length) writeCache(CACHE_KEYS.watchedFeelIds, all.slice(-MOST_WATCHED))
}

export const getWatchedFeelIds = (): Set<Id> => new Set(watchedIds())
export const clearWatchedFeelIds = (): void => removeCacheKey(CACHE_KEYS.watchedFeelIds)
