import type { Id } from '@/Core/types'
import { readCache, removeCacheKey, writeCache } from './cacheStorage'
import { CACHE_KEYS } from './keys'

const MAX_WATCHED = 500

/** Caches the short videos that the pager shows first, before the server responds. */
export const cacheFeels = (entries: unknown[]): void => writeCache(CACHE_KEYS.feels, entries)
export const getCachedFeels = <T = unknown>(): T[] | null => readCache<T[]>(CACHE_KEYS.feels)

/** When the "trending" short videos were last loaded; 0 if never. */
export const feelsLoadedAt = (): number => Number(readCache(CACHE_KEYS.feelsTime)) || 0
export const markFeelsLoaded = (): void => writeCache(CACHE_KEYS.feelsTime, Date.now())

const readWatchedIds = () => {
  const stored = readCache<Id[]>(CACHE_KEYS.watchedFeelIds)
  return Array.isArray(stored) ? stored : []
}

export function trackWatchedFeelIds(ids: Id[]): void {
  const previous = readWatchedIds()
  const all = [...new Set([...previous, ...ids])]
  if (all.length > previous.length) writeCache(CACHE_KEYS.watchedFeelIds, all.slice(-MAX_WATCHED))
}

export const getWatchedFeelIds = (): Set<Id> => new Set(readWatchedIds())
export const clearWatchedFeelIds = (): void => removeCacheKey(CACHE_KEYS.watchedFeelIds)
