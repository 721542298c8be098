import { type AnyRecord, isRecord } from '@/Core/records'
import { readCache, removeCacheKey, writeCache } from './cacheStorage'
import { CACHE_KEYS } from './keys'

interface FeedCacheRecord {
  version: 2
  scopes: AnyRecord
}

/** Enough to read on without a network; the rest would only make the next start slower. */
export const MOST_POSTS = 50
const MOST_SCOPES = 10

/** Reads the record in its present form and in the two that older versions stored. */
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

/** Keeps the first posts of a feed; `scope` names the choice of filters that it was loaded with. */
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

/** Changes the posts of every scope; `change` gives back the list itself when it may stay. */
export function patchCachedFeeds(change: (posts: unknown) => unknown): void {
  for (const [scope, posts] of Object.entries(readRecord().scopes)) {
    const changed = change(posts)
    if (changed !== posts && Array.isArray(changed)) cacheFeed(changed, scope)
  }
}
