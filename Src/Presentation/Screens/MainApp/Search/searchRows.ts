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

/** Returns the results as rows, group by group. A group without results gets no title. */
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

/** Removes the titles of groups whose rows were all removed. */
const withoutEmptyGroups = (rows: SearchRow[]): SearchRow[] =>
  rows.filter(({ kind }, at) => {
    const next = rows[at + 1]
    return kind !== 'title' || (next !== undefined && next.kind !== 'title')
  })

const KINDS = { people: 'person', pages: 'page', requests: 'request', posts: 'post' } as const

/**
 * Picks the rows that fit the tab and the search term: while a search is loading, `rows` still has
 * the results of the previous one.
 */
export function rowsShown(rows: SearchRow[], tab: SearchTab, term: string): SearchRow[] {
  const [first] = rows
  const areSuggested = first?.kind === 'title' && first.of === 'suggested'
  if (areSuggested !== !term) return []
  return !term || tab === 'all'
    ? withoutEmptyGroups(rows)
    : rows.filter(({ kind }) => kind === KINDS[tab])
}

/** Applies `change` to the posts among the rows, which always come last. */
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
