import type { FeedItem } from '@/Services/Posts/reading/records'
import { buildFeedRows, type FeedExtra, keyOfRow } from './feedRows'

const extras: FeedExtra[] = [
  { rowKey: 'trend', position: 4, feedTypes: ['all', 'nearby'], Row: () => null },
  { rowKey: 'people', position: 5, Row: () => null },
]

it.each([
  ['all', 7, 0, '1 2 3 4 trend people 5 6 7'],
  ['all', 7, 2, '1 2 3 4 5 6 trend people 7'],
  ['all', 2, 0, '1 2 trend people'],
  ['blood', 3, 0, '1 2 3 people'],
  ['all', 0, 0, ''],
])(
  'inserts the extra rows into the feed "%s" with %i posts, %i of them added on top later',
  (...testCase) => {
    const [feedType, count, newerCount, expected] = testCase
    const posts = Array.from({ length: count }, (_, i) => ({ id: i + 1 }) as FeedItem)
    expect(buildFeedRows(posts, feedType, newerCount, extras).map(keyOfRow).join(' ')).toBe(
      expected,
    )
  },
)
