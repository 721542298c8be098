import type { ComponentType } from 'react'
import { PeopleAmongPosts } from '@/Presentation/Relations/PeopleToKnow'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { TrendingFeels } from './TrendingFeels'

/** A row among the posts that is no post, such as people to follow. */
export interface FeedExtra {
  rowKey: string
  /** How many rows stand above it; it comes last when there are fewer. */
  place: number
  /** The feeds that show it; all when absent. */
  feedTypes?: readonly string[]
  Row: ComponentType
}

export type FeedRow = FeedItem | FeedExtra

/** Features add their row here, in the order in which the rows find their places. */
const EXTRAS: readonly FeedExtra[] = [
  { rowKey: 'trending', place: 4, feedTypes: ['all', 'nearby'], Row: TrendingFeels },
  { rowKey: 'people', place: 5, Row: PeopleAmongPosts },
]

export const keyOfRow = (row: FeedRow): string =>
  'rowKey' in row ? row.rowKey : getFeedItemStableKey(row)

/** Rows of one type are about equally tall. */
export function getFeedItemType(row: FeedRow): string {
  if ('rowKey' in row) return row.rowKey
  const { postTemplateType: template } = row
  return template === 'feels' || template === 'flick' ? template : 'post'
}

/** `newer`: so many posts have come since. Those that are read and the rows among them pass no other. */
export function feedRowsOf(
  posts: FeedItem[],
  feedType: string,
  newer: number,
  extras = EXTRAS,
): FeedRow[] {
  const shown = extras.filter(({ feedTypes }) => feedTypes?.includes(feedType) ?? true)
  if (!posts.length || !shown.length) return posts
  const rows: FeedRow[] = [...posts]
  for (const extra of shown) rows.splice(newer + extra.place, 0, extra)
  return rows
}
