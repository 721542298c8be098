import type { Id } from '@/Core/types'
import type { FeedQuery } from '@/Services/Posts/lists/fetchPosts'

/** Which posts a feed loads. */
export interface FeedScope {
  /** The cache key of its posts. */
  key: string
  query: FeedQuery
}

/** Categories that the person hides from their feed; `null` if they have never chosen. */
type HiddenCategoryIds = readonly Id[] | null

interface FeedChoice {
  /** "all", "nearby", "blood" or the key of another chip. */
  feedType: string
  categoryIds?: readonly Id[]
  /** Hidden categories. The server filters them; here they only change the cache key. */
  hiddenCategoryIds?: HiddenCategoryIds
  coords: { lat: number; lng: number }
}

const validIds = (ids?: HiddenCategoryIds) =>
  (ids ?? []).map(Number).filter((id) => Number.isFinite(id) && id > 0)

/** Whether the person hides one of these categories from their feed. */
export const isAnyHidden = (categoryIds?: readonly Id[], hiddenCategoryIds?: HiddenCategoryIds) => {
  const hidden = validIds(hiddenCategoryIds)
  return validIds(categoryIds).some((id) => hidden.includes(id))
}

/** Hidden categories only change the cache key: the server filters them out. */
export function buildFeedScope({
  feedType,
  categoryIds,
  hiddenCategoryIds,
  coords,
}: FeedChoice): FeedScope {
  const ids = validIds(categoryIds)
  const hiddenKey = (hiddenCategoryIds ?? [])
    .map((id) => String(id).trim())
    .filter(Boolean)
    .sort()
    .join('|')
  return {
    key: `feed-filter:${hiddenKey || 'all'}::feed-type:${feedType}`,
    query: {
      type: feedType === 'blood' ? 'BLOOD_REQUEST' : undefined,
      categoryIds: ids.length ? ids : undefined,
      latitude: (feedType === 'nearby' && coords.lat) || undefined,
      longitude: (feedType === 'nearby' && coords.lng) || undefined,
    },
  }
}
