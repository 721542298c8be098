import { readCache, writeCache } from '@/Core/Storage/caches/cacheStorage'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'

// In the store that a sign-out empties: the next person on this phone sees everything.
const STORED_AS = 'hidden_posts'
const MOST = 500

const hiddenKeys = () => {
  const stored = readCache<string[]>(STORED_AS)
  return Array.isArray(stored) ? stored : []
}

/** The server does not know what a person has no interest in, so the phone remembers it. */
export const hidePost = (key: string): void =>
  writeCache(STORED_AS, [key, ...hiddenKeys().filter((other) => other !== key)].slice(0, MOST))

/** The person has thought better of it. */
export const showPostAgain = (key: string): void =>
  writeCache(
    STORED_AS,
    hiddenKeys().filter((other) => other !== key),
  )

export function withoutHidden<Post extends FeedItem>(posts: Post[]): Post[] {
  const hidden = new Set(hiddenKeys())
  return hidden.size ? posts.filter((post) => !hidden.has(getFeedItemStableKey(post))) : posts
}
