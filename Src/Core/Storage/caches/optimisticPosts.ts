import { isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { readCache, removeCache, writeCache } from './cacheStorage'
import { CACHE_KEYS } from './keys'

/** A post that was just published from this phone, as its composer built it. */
export interface OptimisticFeedPost {
  id?: Id | null
  post_id?: Id | null
  optimisticPreview?: boolean
  optimisticCreatedAt?: number | null
}

const MOST_POSTS = 20
const LIFETIME_MS = 24 * 60 * 60 * 1000

const getOptimisticFeedStableKey = (post: OptimisticFeedPost) =>
  String(post.post_id ?? post.id ?? '')

const isFresh = (post: OptimisticFeedPost) =>
  !(Date.now() - Number(post.optimisticCreatedAt ?? Date.now()) > LIFETIME_MS)

const pruneOptimisticFeedPosts = <T extends OptimisticFeedPost>(posts: T[]) =>
  posts.filter((post) => isRecord(post) && getOptimisticFeedStableKey(post) !== '' && isFresh(post))

function readOptimisticFeedPosts<T extends OptimisticFeedPost>(): T[] {
  const stored = readCache<T[]>(CACHE_KEYS.optimisticFeedPosts)
  return Array.isArray(stored) ? pruneOptimisticFeedPosts(stored) : []
}

function writeOptimisticFeedPosts(posts: OptimisticFeedPost[]): void {
  const kept = pruneOptimisticFeedPosts(posts).slice(0, MOST_POSTS)
  if (kept.length) writeCache(CACHE_KEYS.optimisticFeedPosts, kept)
  else clearOptimisticFeedPosts()
}

export function cacheOptimisticFeedPost(post: OptimisticFeedPost): void {
  const key = getOptimisticFeedStableKey(post)
  if (!key) return
  const others = readOptimisticFeedPosts().filter(
    (other) => getOptimisticFeedStableKey(other) !== key,
  )
  const optimisticCreatedAt = post.optimisticCreatedAt ?? Date.now()
  writeOptimisticFeedPosts([{ ...post, optimisticPreview: true, optimisticCreatedAt }, ...others])
}

/** The posts just published, newest first. Each is given out once. */
export function getOptimisticFeedPosts<T extends OptimisticFeedPost>(): T[] {
  const posts = readOptimisticFeedPosts<T>()
  writeOptimisticFeedPosts(posts.filter((post) => post.optimisticPreview !== true))
  return posts
}

export function removeOptimisticFeedPost(postId: Id): void {
  writeOptimisticFeedPosts(
    readOptimisticFeedPosts().filter((post) => getOptimisticFeedStableKey(post) !== String(postId)),
  )
}

export const clearOptimisticFeedPosts = (): void => removeCache(CACHE_KEYS.optimisticFeedPosts)
