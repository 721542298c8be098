import { personId } from '@/Core/person'
import { isRecord } from '@/Core/records'
import type { ConnectionUser, Id } from '@/Core/types'
import {
  MAX_PEOPLE,
  patchCacheEntries,
  readCache,
  writeCache,
  writeCacheEntry,
} from './cacheStorage'
import { CACHE_KEYS } from './keys'

export const cacheSuggestions = (people: unknown[]): void =>
  writeCache(CACHE_KEYS.suggestions, people)

export const getCachedSuggestions = <T = unknown>(): T[] | null =>
  readCache<T[]>(CACHE_KEYS.suggestions)

/** A list of followers, friends or the like, as far as it was loaded. */
interface ConnectionsCacheEntry {
  users: ConnectionUser[]
  /** Where the next page starts. */
  offset: number
  hasMore: boolean
}

export function cacheConnectionsList(key: Id, list: ConnectionsCacheEntry): void {
  const firstPart = { users: list.users.slice(0, MAX_PEOPLE), offset: MAX_PEOPLE, hasMore: true }
  writeCacheEntry(CACHE_KEYS.connections, key, list.users.length > MAX_PEOPLE ? firstPart : list)
}

export function getCachedConnectionsList(key: Id): ConnectionsCacheEntry | null {
  const stored = readCache<Partial<ConnectionsCacheEntry>>(CACHE_KEYS.connections + key)
  if (!Array.isArray(stored?.users)) return null
  const { users, offset, hasMore } = stored
  return { users, offset: Number(offset ?? users.length), hasMore: Boolean(hasMore) }
}

/** Patches a person in all cached lists of friends or followers. `undefined` removes a field. */
export function patchConnectionUserInCachedLists(userId: Id, patch: Partial<ConnectionUser>): void {
  patchCacheEntries(CACHE_KEYS.connections, userId, (list) => {
    if (!isRecord(list) || !Array.isArray(list.users)) return list
    const isSameUser = (user: unknown) => isRecord(user) && personId(user) === String(userId)
    if (!list.users.some(isSameUser)) return list
    const users = list.users.map((user) => (isSameUser(user) ? { ...user, ...patch } : user))
    return { ...list, users }
  })
}
