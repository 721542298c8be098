import type { Id } from '@/Core/types'
import type { FeedQuery } from '@/Services/Posts/lists/fetchPosts'

/** Which posts a feed loads. */
export interface FeedScope {
  /** The cache key of its posts. */
  key: string
  query: FeedQuery
}

/** Categories that the person hides from their feed; `null` if they have never chosen. */
type HiddenIds = readonly Id[] | null

interface FeedChoice {
  /** "all", "nearby", "blood" or the key of another chip. */
  feedType: string
  categoryIds?: readonly Id[]
  /** Hidden categories. The server filters them; here they only change the cache key. */
  hiddenIds?: HiddenIds
  coords: { lat: number; lng: number }
}

const validIds = (ids?: HiddenIds) =>
  (ids ?? []).map(Number).filter((id) => Number.isFinite(id) && id > 0)

/** Whether the person hides one of these categories from their feed. */
export const isAnyHidden = (categoryIds?: readonly Id[], hiddenIds?: HiddenIds) => {
  const hidden = validIds(hiddenIds)
  return validIds(categoryIds).some((id) => hidden.includes(id))
}

export function buildFeedScope({
  feedType,
  categoryIds,
  hiddenIds,
  coords,
}: FeedChoice): FeedScope {
  const ids = validIds(categoryIds)
  const hiddenKey = (hiddenIds ?? [])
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
