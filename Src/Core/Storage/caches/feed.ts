import { type AnyRecord, isRecord } from '@/Core/records'
import { readCache, removeCacheKey, writeCache } from './cacheStorage'
import { CACHE_KEYS } from './keys'

interface FeedCacheRecord {
  version: 2
  scopes: AnyRecord
}

/** Cached posts per list: enough to read offline; more would slow down the next start. */
export const MAX_POSTS = 50
const MAX_SCOPES = 10

/** Accepts the current format and the two of older versions. */
function normalizeFeedCacheRecord(stored: unknown): FeedCacheRecord {
  let scopes: AnyRecord = {}
  if (Array.isArray(stored)) scopes = { global: stored }
  else if (isRecord(stored) && stored.version === 2 && isRecord(stored.scopes)) {
    scopes = stored.scopes
  } else if (isRecord(stored) && 'scope' in stored) {
    const { scope, data } = stored
    scopes = { [typeof scope === 'string' && scope.trim() ? scope : 'global']: data ?? null }
  }
  return { version: 2, scopes }
}

const readRecord = () => normalizeFeedCacheRecord(readCache(CACHE_KEYS.feed))

const isSameList = (a: unknown, b: unknown[]) =>
  Array.isArray(a) && a.length === b.length && b.every((post, i) => post === a[i])

/** Caches the first posts of a feed. `scope`: the filters that it was loaded with. */
export function cacheFeed(posts: unknown[], scope = 'global'): void {
  const { [scope]: previous, ...others } = readRecord().scopes
  const cached = posts.slice(0, MAX_POSTS)
  if (isSameList(previous, cached)) return
  const scopes = [...Object.entries(others).slice(1 - MAX_SCOPES), [scope, cached]]
  writeCache(CACHE_KEYS.feed, { version: 2, scopes: Object.fromEntries(scopes) })
}

export function getCachedFeed<T = unknown>(scope = 'global'): T[] | null {
  const posts = readRecord().scopes[scope]
  return Array.isArray(posts) ? posts : null
}

export const clearCachedFeed = (): void => removeCacheKey(CACHE_KEYS.feed)

/** Patches the cached feeds of all scopes. `update` returns the same list if nothing changes. */
export function patchCachedFeeds(update: (posts: unknown) => unknown): void {
  for (const [scope, posts] of Object.entries(readRecord().scopes)) {
    const updated = update(posts)
    if (updated !== posts && Array.isArray(updated)) cacheFeed(updated, scope)
  }
}
