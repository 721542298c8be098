import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import type { BloodRequestSearchResult, FoundAuthor, SearchResults } from '@/Services/Search/search'

export type SearchTab = 'all' | keyof SearchResults

export const searchTabs: readonly SearchTab[] = ['all', 'people', 'posts', 'pages', 'requests']

/** One row of the results: the title of a group, or what was found. */
export type SearchRow =
  | { kind: 'title'; group: keyof SearchResults | 'suggested' }
  | { kind: 'person'; person: FoundAuthor }
  | { kind: 'page'; page: FoundAuthor }
  | { kind: 'request'; request: BloodRequestSearchResult }
  | { kind: 'post'; post: FeedItem }

export function keyOfSearchRow(row: SearchRow): string {
  switch (row.kind) {
    case 'title':
      return row.group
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
export function toSearchRows(results: Partial<SearchResults>, hasTitles: boolean): SearchRow[] {
  const { people = [], pages = [], requests = [], posts = [] } = results
  const withTitle = (group: keyof SearchResults, rows: SearchRow[]): SearchRow[] =>
    hasTitles && rows.length ? [{ kind: 'title', group }, ...rows] : rows
  return [
    ...withTitle(
      'people',
      people.map((person) => ({ kind: 'person', person })),
    ),
    ...withTitle(
      'pages',
      pages.map((page) => ({ kind: 'page', page })),
    ),
    ...withTitle(
      'requests',
      requests.map((request) => ({ kind: 'request', request })),
    ),
    ...withTitle(
      'posts',
      posts.map((post) => ({ kind: 'post', post })),
    ),
  ]
}

/** Removes the titles of groups whose rows were all removed. */
const withoutEmptyGroups = (rows: SearchRow[]): SearchRow[] =>
  rows.filter(({ kind }, i) => {
    const next = rows[i + 1]
    return kind !== 'title' || (next !== undefined && next.kind !== 'title')
  })

const ROW_KINDS = { people: 'person', pages: 'page', requests: 'request', posts: 'post' } as const

/**
 * Picks the rows that fit the tab and the search term: while a search is loading, `rows` still has
 * the results of the previous one.
 */
export function rowsForTab(rows: SearchRow[], tab: SearchTab, term: string): SearchRow[] {
  const [first] = rows
  const areSuggestions = first?.kind === 'title' && first.group === 'suggested'
  // These rows are still those of the previous search.
  if (areSuggestions !== !term) return []
  return !term || tab === 'all'
    ? withoutEmptyGroups(rows)
    : rows.filter(({ kind }) => kind === ROW_KINDS[tab])
}

/** Applies `change` to the posts among the rows. Posts always come after all other rows. */
export function changePostsAmong(
  rows: SearchRow[],
  change: (posts: FeedItem[]) => FeedItem[],
): SearchRow[] {
  const posts = postsAmong(rows)
  const changedPosts = change(posts)
  if (changedPosts === posts) return rows
  const rowsByPost = new Map(rows.map((row) => [row.kind === 'post' && row.post, row]))
  return [
    ...rows.filter(({ kind }) => kind !== 'post'),
    ...changedPosts.map((post) => rowsByPost.get(post) ?? { kind: 'post' as const, post }),
  ]
}

export const postsAmong = (rows: readonly SearchRow[]): FeedItem[] =>
  rows.flatMap((row) => (row.kind === 'post' ? row.post : []))
