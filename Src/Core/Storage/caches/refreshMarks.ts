import { readCache, removeCacheKey, writeCache } from './cacheStorage'
import { CACHE_KEYS } from './keys'

/** Returns and deletes the time of a change that made a list stale: the caller then reloads it. */
function consume(key: string): number | null {
  const time = readCache(key)
  if (time === null) return null
  removeCacheKey(key)
  return Number.isFinite(Number(time)) ? Number(time) : null
}

export const markFeedRefreshNeeded = (time = Date.now()): void =>
  writeCache(CACHE_KEYS.feedRefreshToken, time)
export const consumeFeedRefreshToken = (): number | null => consume(CACHE_KEYS.feedRefreshToken)

export const markFeelsRefreshNeeded = (time = Date.now()): void =>
  writeCache(CACHE_KEYS.feelsRefreshToken, time)
export const consumeFeelsRefreshToken = (): number | null => consume(CACHE_KEYS.feelsRefreshToken)
