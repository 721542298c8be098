import type { FeedItem } from '@/Services/Posts/reading/records'
import { type FeedExtra, feedRowsOf, keyOfRow } from './feedRows'

const extras: FeedExtra[] = [
  { rowKey: 'trend', place: 4, feedTypes: ['all', 'nearby'], Row: () => null },
  { rowKey: 'people', place: 5, Row: () => null },
]

it.each([
  ['all', 7, 0, '1 2 3 4 trend people 5 6 7'],
  ['all', 7, 2, '1 2 3 4 5 6 trend people 7'],
  ['all', 2, 0, '1 2 trend people'],
  ['blood', 3, 0, '1 2 3 people'],
  ['all', 0, 0, ''],
])(
  'inserts the extra rows into the feed "%s" with %i posts, %i of them added on top later',
  (...given) => {
    const [feedType, count, newer, rows] = given
    const posts = Array.from({ length: count }, (_, at) => ({ id: at + 1 }) as FeedItem)
    expect(feedRowsOf(posts, feedType, newer, extras).map(keyOfRow).join(' ')).toBe(rows)
  },
)
