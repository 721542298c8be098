import { type AnyRecord, isRecord } from '@/Core/records'
import { readCache, removeCacheKey, writeCache } from './cacheStorage'
import { CACHE_KEYS } from './keys'

interface FeedCacheRecord {
  version: 2
  scopes: AnyRecord
}

/** Cached posts per list: enough to read offline; more would slow down the next start. */
export const MOST_POSTS = 50
const MOST_SCOPES = 10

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

const isSameList = (one: unknown, other: unknown[]) =>
  Array.isArray(one) && one.length === other.length && other.every((post, at) => post === one[at])

/** Caches the first posts of a feed. `scope`: the filters that it was loaded with. */
export function cacheFeed(posts: unknown[], scope = 'global'): void {
  const { [scope]: former, ...others } = readRecord().scopes
  const kept = posts.slice(0, MOST_POSTS)
  if (isSameList(former, kept)) return
  const scopes = [...Object.entries(others).slice(1 - MOST_SCOPES), [scope, kept]]
  writeCache(CACHE_KEYS.feed, { version: 2, scopes: Object.fromEntries(scopes) })
}

export function getCachedFeed<T = unknown>(scope = 'global'): T[] | null {
  const posts = readRecord().scopes[scope]
  return Array.isArray(posts) ? posts : null
}

export const clearCachedFeed = (): void => removeCacheKey(CACHE_KEYS.feed)

/** Patches the cached feeds of all scopes. `change` returns the same list if nothing changes. */
export function patchCachedFeeds(change: (posts: unknown) => unknown): void {
  for (const [scope, posts] of Object.entries(readRecord().scopes)) {
    const changed = change(posts)
    if (changed !== posts && Array.isArray(changed)) cacheFeed(changed, scope)
  }
}
