import { readCache, removeCacheKey, writeCache } from './cacheStorage'
import { CACHE_KEYS } from './keys'

/** A mark is the time of a change that makes a list out of date; whoever takes it loads again. */
function take(key: string): number | null {
  const time = readCache(key)
  if (time === null) return null
  removeCacheKey(key)
  return Number.isFinite(Number(time)) ? Number(time) : null
}

export const markFeedRefreshNeeded = (time = Date.now()): void =>
  writeCache(CACHE_KEYS.feedRefreshToken, time)
export const consumeFeedRefreshToken = (): number | null => take(CACHE_KEYS.feedRefreshToken)

export const markFeelsRefreshNeeded = (time = Date.now()): void =>
  writeCache(CACHE_KEYS.feelsRefreshToken, time)
export const consumeFeelsRefreshToken = (): number | null => take(CACHE_KEYS.feelsRefreshToken)
