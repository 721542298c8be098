import type { Id } from '@/Core/types'
import type { FeedQuery } from '@/Services/Posts/lists/fetchPosts'

/** Which posts a feed loads. */
export interface FeedScope {
  /** The cache key of its posts. */
  key: string
  query: FeedQuery
}

/** Categories that the person hides from their feed; `null` if they have never chosen. */
type LeftOut = readonly Id[] | null

interface Choice {
  /** "all", "nearby", "blood" or the key of another chip. */
  feedType: string
  categoryIds?: readonly Id[]
  /** Hidden categories. The server filters them; here they only change the cache key. */
  leftOut?: LeftOut
  place: { lat: number; lng: number }
}

const validIds = (ids?: LeftOut) =>
  (ids ?? []).map(Number).filter((id) => Number.isFinite(id) && id > 0)

/** Whether the person hides one of these categories from their feed. */
export const isAnyLeftOut = (categoryIds?: readonly Id[], leftOut?: LeftOut) => {
  const unwanted = validIds(leftOut)
  return validIds(categoryIds).some((id) => unwanted.includes(id))
}

export function feedScopeOf({ feedType, categoryIds, leftOut, place }: Choice): FeedScope {
  const ids = validIds(categoryIds)
  const filter = (leftOut ?? [])
    .map((id) => String(id).trim())
    .filter(Boolean)
    .sort()
    .join('|')
  return {
    key: `feed-filter:${filter || 'all'}::feed-type:${feedType}`,
    query: {
      type: feedType === 'blood' ? 'BLOOD_REQUEST' : undefined,
      categoryIds: ids.length ? ids : undefined,
      latitude: (feedType === 'nearby' && place.lat) || undefined,
      longitude: (feedType === 'nearby' && place.lng) || undefined,
    },
  }
}
