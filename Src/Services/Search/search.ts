import { API_ENDPOINTS } from '@/Core/Network'
import { parseImageUrl } from '@/Core/Network/baseUrls'
import {
  countOrZero,
  fieldPaths,
  listOrEmpty,
  nonEmptyText,
  parseName,
  readField,
  recordOrEmpty,
  textOrEmpty,
} from '@/Core/parsers'
import { isRecord } from '@/Core/records'
import { mapBackendPosts } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { fetchUserSuggestions } from '@/Services/Relations/connections'
import { rawServer, server } from '@/Services/server'

export const RESULTS_PER_PAGE = 15

/** A person or a page on the search screen: found or suggested. */
export interface FoundAuthor {
  id: string
  name: string
  image?: string
  username?: string
  isVerified: boolean
  followers: number
  location?: string
  friends?: number
  /** Only for pages. */
  category?: string
}

export interface BloodRequestSearchResult {
  /** The id of the post that asks for blood. */
  postId: string
  bloodGroup: string
  location?: string
  text: string
  isUrgent: boolean
  author: { name: string; image?: string; userId?: string; pageId?: string }
}

export interface SearchResults {
  people: FoundAuthor[]
  pages: FoundAuthor[]
  requests: BloodRequestSearchResult[]
  posts: FeedItem[]
}

const AUTHOR_PATHS = {
  personId: fieldPaths('user.user_id user_id id'),
  pageId: fieldPaths('page_id id'),
  name: fieldPaths('user.name name'),
  image: fieldPaths('user.image image'),
  username: fieldPaths('user.username username'),
  location: fieldPaths('user.location location'),
  followers: fieldPaths('user.followers_count followers_count'),
  friends: fieldPaths('user.friends_count friends_count'),
  isVerified: fieldPaths('user.is_verified is_verified'),
} as const

const REQUEST_PATHS = {
  postId: fieldPaths('post_id id'),
  bloodGroup: fieldPaths('blood_group bloodGroup categoryMetadata.bloodGroup'),
  location: fieldPaths('location city categoryMetadata.location'),
  text: fieldPaths('content postDetails'),
  isUrgent: fieldPaths('urgent is_urgent'),
  name: fieldPaths('user.name page.name author_name'),
  image: fieldPaths('user.image page.image author_image'),
  userId: fieldPaths('user.user_id author_user_id user_id'),
  pageId: fieldPaths('page.page_id page.id'),
} as const

/** Removes extra blanks, also those between a "#" and its word. */
export const normalizeSearchTerm = (text: string): string =>
  text.replace(/#\s+/g, '#').replace(/\s+/g, ' ').trim()

const readName = (entry: unknown) =>
  parseName(readField(entry, AUTHOR_PATHS.name)) ||
  (isRecord(entry) && parseName([entry.first_name, entry.last_name].map(textOrEmpty).join(' '))) ||
  ''

const authorParser =
  (idPaths: typeof AUTHOR_PATHS.personId) =>
  (entry: unknown): FoundAuthor => ({
    id: textOrEmpty(readField(entry, idPaths)),
    name: readName(entry),
    image: parseImageUrl(readField(entry, AUTHOR_PATHS.image)),
    username: nonEmptyText(readField(entry, AUTHOR_PATHS.username)),
    isVerified: Boolean(readField(entry, AUTHOR_PATHS.isVerified)),
    followers: countOrZero(readField(entry, AUTHOR_PATHS.followers)),
    location: nonEmptyText(readField(entry, AUTHOR_PATHS.location)),
    friends: countOrZero(readField(entry, AUTHOR_PATHS.friends)),
    category: isRecord(entry) ? nonEmptyText(entry.category) : undefined,
  })

/** Removes the person who runs a page from its entry, so that only the page is shown. */
const withoutUser = (entry: unknown) => ({ ...recordOrEmpty(entry), user: undefined })

function parseBloodRequest(entry: unknown): BloodRequestSearchResult {
  const pageId = nonEmptyText(readField(entry, REQUEST_PATHS.pageId))
  const authorRecord = pageId ? withoutUser(entry) : entry
  return {
    postId: textOrEmpty(readField(entry, REQUEST_PATHS.postId)),
    bloodGroup: nonEmptyText(readField(entry, REQUEST_PATHS.bloodGroup)) ?? '—',
    location: nonEmptyText(readField(entry, REQUEST_PATHS.location)),
    text: textOrEmpty(readField(entry, REQUEST_PATHS.text)),
    isUrgent: Boolean(readField(entry, REQUEST_PATHS.isUrgent)),
    author: {
      name: parseName(readField(authorRecord, REQUEST_PATHS.name)) ?? '',
      image: parseImageUrl(readField(authorRecord, REQUEST_PATHS.image)),
      userId: nonEmptyText(readField(authorRecord, REQUEST_PATHS.userId)),
      pageId,
    },
  }
}

const findEntries = (list: unknown): unknown[] => listOrEmpty(list, 'results')

const PARSERS = {
  people: (list: unknown) =>
    findEntries(list)
      .map(authorParser(AUTHOR_PATHS.personId))
      .filter(({ id }) => id),
  pages: (list: unknown) =>
    findEntries(list)
      .map(withoutUser)
      .map(authorParser(AUTHOR_PATHS.pageId))
      .filter(({ id }) => id),
  requests: (list: unknown) =>
    findEntries(list)
      .map(parseBloodRequest)
      .filter(({ postId }) => postId),
  posts: (list: unknown) => mapBackendPosts(findEntries(list)),
}

const PATHS = {
  people: API_ENDPOINTS.search.users,
  pages: API_ENDPOINTS.search.pages,
  requests: API_ENDPOINTS.search.requests,
  posts: API_ENDPOINTS.search.posts,
} as const

interface SearchPage {
  found: Partial<SearchResults>
  /** How many entries the server sent, including malformed ones. */
  receivedCount: number
}

const buildParams = (term: string, page = 1) => ({
  searchTerm: normalizeSearchTerm(term),
  page,
  limit: RESULTS_PER_PAGE,
})

/** Loads one page of results of one kind. */
export async function searchFor(
  kind: keyof SearchResults,
  term: string,
  page: number,
): Promise<SearchPage> {
  const list = await server.get(PATHS[kind], buildParams(term, page))
  return { found: { [kind]: PARSERS[kind](list) }, receivedCount: findEntries(list).length }
}

/** The first results of every kind, from two calls. Throws if one fails and nothing is found. */
export async function searchCombined(term: string): Promise<SearchResults> {
  const [combinedSearch, bloodRequestSearch] = await Promise.allSettled([
    rawServer.get(API_ENDPOINTS.search.base, buildParams(term)),
    searchFor('requests', term, 1),
  ])
  const response = recordOrEmpty(combinedSearch.status === 'fulfilled' && combinedSearch.value)
  // Prefer `data`: `responseObject` may hold something else.
  const lists = [response.data, response.responseObject].find(isRecord) ?? response
  const found: SearchResults = {
    people: PARSERS.people(lists.users),
    pages: PARSERS.pages(lists.pages),
    requests:
      (bloodRequestSearch.status === 'fulfilled' && bloodRequestSearch.value.found.requests) || [],
    posts: PARSERS.posts(lists.posts),
  }
  const failures = [combinedSearch, bloodRequestSearch].flatMap((call) =>
    call.status === 'rejected' ? [call.reason] : [],
  )
  // If a call has failed, an empty list does not mean that nothing was found.
  if (failures.length && Object.values(found).every(({ length }) => !length)) throw failures[0]
  return found
}

/** People whom the viewer may know, shown before anything is searched for. */
export async function suggestPeople(): Promise<FoundAuthor[]> {
  return PARSERS.people(await fetchUserSuggestions({ limit: RESULTS_PER_PAGE }))
}
