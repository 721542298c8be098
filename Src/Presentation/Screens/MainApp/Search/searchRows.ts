import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import type { BloodRequestSearchResult, Found, FoundAuthor } from '@/Services/Search/search'

export type SearchTab = 'all' | keyof Found

export const searchTabs: readonly SearchTab[] = ['all', 'people', 'posts', 'pages', 'requests']

/** One row of the results: the title of a group, or what was found. */
export type SearchRow =
  | { kind: 'title'; of: keyof Found | 'suggested' }
  | { kind: 'person'; person: FoundAuthor }
  | { kind: 'page'; page: FoundAuthor }
  | { kind: 'request'; request: BloodRequestSearchResult }
  | { kind: 'post'; post: FeedItem }

export function keyOfSearchRow(row: SearchRow): string {
  switch (row.kind) {
    case 'title':
      return row.of
    case 'person':
      return `person ${row.person.id}`
    case 'page':
      return `page ${row.page.id}`
    case 'request':
      return `request ${row.request.postId}`
    case 'post':
      return keyOfPostRow(row.post)
  }
}

export const keyOfPostRow = (post: FeedItem): string => `post ${getFeedItemStableKey(post)}`

/** The groups in their order; an empty one has no title. */
export function searchRowsOf(found: Partial<Found>, hasTitles: boolean): SearchRow[] {
  const { people = [], pages = [], requests = [], posts = [] } = found
  const group = (of: keyof Found, rows: SearchRow[]): SearchRow[] =>
    hasTitles && rows.length ? [{ kind: 'title', of }, ...rows] : rows
  return [
    ...group(
      'people',
      people.map((person) => ({ kind: 'person', person })),
    ),
    ...group(
      'pages',
      pages.map((page) => ({ kind: 'page', page })),
    ),
    ...group(
      'requests',
      requests.map((request) => ({ kind: 'request', request })),
    ),
    ...group(
      'posts',
      posts.map((post) => ({ kind: 'post', post })),
    ),
  ]
}

/** The title of a group goes with its last row. */
const withoutEmptyGroups = (rows: SearchRow[]): SearchRow[] =>
  rows.filter(({ kind }, at) => {
    const next = rows[at + 1]
    return kind !== 'title' || (next !== undefined && next.kind !== 'title')
  })

const KINDS = { people: 'person', pages: 'page', requests: 'request', posts: 'post' } as const

/** What the tab shows of the rows, which are those of the search before until its own are there. */
export function rowsShown(rows: SearchRow[], tab: SearchTab, term: string): SearchRow[] {
  const [first] = rows
  const areSuggested = first?.kind === 'title' && first.of === 'suggested'
  if (areSuggested !== !term) return []
  return !term || tab === 'all'
    ? withoutEmptyGroups(rows)
    : rows.filter(({ kind }) => kind === KINDS[tab])
}

/** What happens to posts, done to those among the rows. They are the last ones. */
export function changePostsAmong(
  rows: SearchRow[],
  change: (posts: FeedItem[]) => FeedItem[],
): SearchRow[] {
  const posts = postsAmong(rows)
  const next = change(posts)
  if (next === posts) return rows
  const known = new Map(rows.map((row) => [row.kind === 'post' && row.post, row]))
  return [
    ...rows.filter(({ kind }) => kind !== 'post'),
    ...next.map((post) => known.get(post) ?? { kind: 'post' as const, post }),
  ]
}

export const postsAmong = (rows: readonly SearchRow[]): FeedItem[] =>
  rows.flatMap((row) => (row.kind === 'post' ? row.post : []))
