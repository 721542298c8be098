import { isRecord } from '@/Core/records'
import { patchCache, readCache, writeCache } from './cacheStorage'
import { CACHE_KEYS } from './keys'

/** The groups of the row above the feed, as the server last sent them. */
export const cacheStories = (storyGroups: unknown[]): void =>
  writeCache(CACHE_KEYS.stories, { storyGroups })

export function getCachedStories(): unknown[] | null {
  const stored = readCache(CACHE_KEYS.stories)
  return isRecord(stored) && Array.isArray(stored.storyGroups) ? stored.storyGroups : null
}

/** Changes single stories; one that becomes null goes. */
export function patchCachedStories(change: (story: unknown) => unknown): void {
  patchCache(CACHE_KEYS.stories, (entry) => {
    if (!isRecord(entry) || !Array.isArray(entry.storyGroups)) return entry
    const storyGroups = entry.storyGroups.map((group) =>
      isRecord(group) && Array.isArray(group.stories)
        ? { ...group, stories: group.stories.map(change).filter((story) => story !== null) }
        : group,
    )
    return { ...entry, storyGroups }
  })
}
