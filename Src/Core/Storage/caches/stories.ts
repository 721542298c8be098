import { isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { readCache, removeCache, writeCache } from './cacheStorage'
import { CACHE_KEYS } from './keys'

/** The stories row as it was last drawn, and the groups it was built from. */
export interface StoriesCacheEntry<Item = unknown, Group = unknown> {
  items: Item[]
  storyGroups: Group[]
}

export const cacheStories = (items: unknown[], storyGroups: unknown[]): void =>
  writeCache(CACHE_KEYS.stories, { items, storyGroups })

export function getCachedStories<Item, Group>(): StoriesCacheEntry<Item, Group> | null {
  const stored = readCache<StoriesCacheEntry<Item, Group>>(CACHE_KEYS.stories)
  return stored?.items && stored.storyGroups ? stored : null
}

/** A story whose upload is under way. */
export interface PendingStoryUpload {
  /** Address of the picture on this phone; none for texts and videos. */
  previewUri: string | null
  createdAt: number
  actorId?: Id | null
  actorType: 'page' | 'user'
}

export const cachePendingStoryUpload = (upload: PendingStoryUpload): void =>
  writeCache(CACHE_KEYS.pendingStoryUpload, upload)

export function getPendingStoryUpload(): PendingStoryUpload | null {
  const stored = readCache<PendingStoryUpload>(CACHE_KEYS.pendingStoryUpload)
  return isRecord(stored) ? stored : null
}

export const clearPendingStoryUpload = (): void => removeCache(CACHE_KEYS.pendingStoryUpload)
