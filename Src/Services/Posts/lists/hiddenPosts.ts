import { readCache, writeCache } from '@/Core/Storage/caches/cacheStorage'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'

// In the cache, which is cleared at sign-out: the next person on this phone sees all posts.
const CACHE_KEY = 'hidden_posts'
const LIMIT = 500

const readHiddenKeys = () => {
  const stored = readCache<string[]>(CACHE_KEY)
  return Array.isArray(stored) ? stored : []
}

/** Hides a post on this phone: the server does not store which posts a person hides. */
export const hidePost = (key: string): void =>
  writeCache(CACHE_KEY, [key, ...readHiddenKeys().filter((other) => other !== key)].slice(0, LIMIT))

export const unhidePost = (key: string): void =>
  writeCache(
    CACHE_KEY,
    readHiddenKeys().filter((other) => other !== key),
  )

export function withoutHidden<Post extends FeedItem>(posts: Post[]): Post[] {
  const hidden = new Set(readHiddenKeys())
  return hidden.size ? posts.filter((post) => !hidden.has(getFeedItemStableKey(post))) : posts
}
