import { isRecord } from '@/Core/records'
import { patchCache, readCache, writeCache } from './cacheStorage'
import { CACHE_KEYS } from './keys'

/** Caches the groups of the story row above the feed. */
export const cacheStories = (storyGroups: unknown[]): void =>
  writeCache(CACHE_KEYS.stories, { storyGroups })

export function getCachedStories(): unknown[] | null {
  const stored = readCache(CACHE_KEYS.stories)
  return isRecord(stored) && Array.isArray(stored.storyGroups) ? stored.storyGroups : null
}

/** Applies `update` to each story of the groups. `null` removes it. */
export const updateRawStories = (
  storyGroups: unknown[],
  update: (story: unknown) => unknown,
): unknown[] =>
  storyGroups.map((group) =>
    isRecord(group) && Array.isArray(group.stories)
      ? { ...group, stories: group.stories.map(update).filter((story) => story !== null) }
      : group,
  )

export function patchCachedStories(update: (story: unknown) => unknown): void {
  patchCache(CACHE_KEYS.stories, (entry) =>
    isRecord(entry) && Array.isArray(entry.storyGroups)
      ? { ...entry, storyGroups: updateRawStories(entry.storyGroups, update) }
      : entry,
  )
}
