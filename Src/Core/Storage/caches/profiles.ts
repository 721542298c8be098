import { personId } from '@/Core/person'
import { type AnyRecord, isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { patchCacheEntries, readCache, writeCacheEntry } from './cacheStorage'
import { MOST_POSTS } from './feed'
import { CACHE_KEYS } from './keys'

/** `key` is "me", an id of a person, or "page:" with the id of a page. */
export const cacheProfile = (key: Id, profile: object): void =>
  writeCacheEntry(CACHE_KEYS.profile, key, profile)

export const getCachedProfile = <T = AnyRecord>(key: Id): T | null =>
  readCache<T>(CACHE_KEYS.profile + key)

/** A profile may be kept under several names of the person. */
export const patchCachedProfile = (userId: Id, change: (profile: AnyRecord) => AnyRecord): void =>
  patchCacheEntries(CACHE_KEYS.profile, userId, (profile) =>
    isRecord(profile) && personId(profile) === String(userId) ? change(profile) : profile,
  )

export const cacheProfilePosts = (key: Id, posts: unknown[]): void =>
  writeCacheEntry(CACHE_KEYS.profilePosts, key, posts.slice(0, MOST_POSTS))

export const getCachedProfilePosts = <T = unknown>(key: Id): T[] | null =>
  readCache<T[]>(CACHE_KEYS.profilePosts + key)
