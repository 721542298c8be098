import type { ComponentType } from 'react'
import { PeopleAmongPosts } from '@/Presentation/Relations/PeopleToKnow'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { TrendingFeels } from './TrendingFeels'

/** A row among the posts that is not a post, such as people to follow. */
export interface FeedExtra {
  rowKey: string
  /** How many rows are above it in a newly loaded feed; it comes last if there are fewer. */
  position: number
  /** The feeds that show it; all when absent. */
  feedTypes?: readonly string[]
  Row: ComponentType
}

export type FeedRow = FeedItem | FeedExtra

/** Features add their row here, in the order of `position`. */
const EXTRAS: readonly FeedExtra[] = [
  { rowKey: 'trending', position: 4, feedTypes: ['all', 'nearby'], Row: TrendingFeels },
  { rowKey: 'people', position: 5, Row: PeopleAmongPosts },
]

export const keyOfRow = (row: FeedRow): string =>
  'rowKey' in row ? row.rowKey : getFeedItemStableKey(row)

/** Groups rows of about the same height: the list estimates heights by type. */
export function getFeedItemType(row: FeedRow): string {
  if ('rowKey' in row) return row.rowKey
  const { postTemplateType: template } = row
  return template === 'feels' || template === 'flick' ? template : 'post'
}

/** Inserts the extra rows: further down by the `newerCount` posts added on top since loading. */
export function buildFeedRows(
  posts: FeedItem[],
  feedType: string,
  newerCount: number,
  extras = EXTRAS,
): FeedRow[] {
  const visibleExtras = extras.filter(({ feedTypes }) => feedTypes?.includes(feedType) ?? true)
  if (!posts.length || !visibleExtras.length) return posts
  const rows: FeedRow[] = [...posts]
  for (const extra of visibleExtras) rows.splice(newerCount + extra.position, 0, extra)
  return rows
}
