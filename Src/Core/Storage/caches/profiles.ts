import { personId } from '@/Core/person'
import { type AnyRecord, isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { patchCacheEntries, readCache, writeCacheEntry } from './cacheStorage'
import { MAX_POSTS } from './feed'
import { CACHE_KEYS } from './keys'

/** `key` is "me", a person's id or username, or "page:" with the id or username of a page. */
export const cacheProfile = (key: Id, profile: object): void =>
  writeCacheEntry(CACHE_KEYS.profile, key, profile)

export const getCachedProfile = <T = AnyRecord>(key: Id): T | null =>
  readCache<T>(CACHE_KEYS.profile + key)

/** Patches all cached copies of a profile: it may be stored under several keys. */
export const patchCachedProfile = (userId: Id, update: (profile: AnyRecord) => AnyRecord): void =>
  patchCacheEntries(CACHE_KEYS.profile, userId, (profile) =>
    isRecord(profile) && personId(profile) === String(userId) ? update(profile) : profile,
  )

export const cacheProfilePosts = (key: Id, posts: unknown[]): void =>
  writeCacheEntry(CACHE_KEYS.profilePosts, key, posts.slice(0, MAX_POSTS))

export const getCachedProfilePosts = <T = unknown>(key: Id): T[] | null =>
  readCache<T[]>(CACHE_KEYS.profilePosts + key)
