import { listOrEmpty } from '@/Core/parsers'
import { currentToken } from '@/Core/Session/token'
import { Store } from '@/Core/Store/store'
import { settings } from '@/Core/settings'
import { send } from '@/Platform/network/http'
import { mapBackendPosts } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { type FeedQuery, fetchFeed } from './fetchPosts'
import { withoutHidden } from './hiddenPosts'
import { reapplyRecentChanges } from './postLists'
import { prependRecentPosts } from './recentPosts'

const PAGE_SIZE = 15
const FRESH_MS = 60_000

interface FeedPage {
  rows: FeedItem[]
  /** How many posts the server sent, hidden ones included: the offset of the next page needs it. */
  receivedCount: number
}

/** Whether the query is for the first page of the feed without filters. */
const isDefaultQuery = (query: FeedQuery) => Object.values(query).every((value) => !value)

async function loadPage(query: FeedQuery): Promise<FeedPage> {
  const requestedAt = Date.now()
  const response = listOrEmpty(await fetchFeed({ limit: PAGE_SIZE, ...query }))
  const posts = reapplyRecentChanges(withoutHidden(mapBackendPosts(response)), requestedAt)
  return {
    rows: isDefaultQuery(query) ? prependRecentPosts(posts) : posts,
    receivedCount: response.length,
  }
}

let prefetched:
  | { token: string | null; page: Promise<FeedPage> | FeedPage; requestedAt: number }
  | undefined

/** Connects to the media server in advance, so that the first picture loads sooner. */
function preconnectMedia(): void {
  const url = settings.mediaUrl
  if (url) send({ method: 'HEAD', url }).catch(() => {})
}

/** Prefetches the first page of the unfiltered feed for the signed-in person. */
export function prefetchFirstPage(): void {
  const { isLogin, isProfileComplete } = Store.getState().user
  if (!isLogin || !isProfileComplete) return
  const page = loadPage({})
  preconnectMedia()
  const entry = {
    token: currentToken(),
    page: page as Promise<FeedPage> | FeedPage,
    requestedAt: Date.now(),
  }
  prefetched = entry
  page.then(
    (result) => {
      entry.page = result
    },
    // Prevents an unhandled rejection: whoever fetches the page gets the error.
    () => {},
  )
}

function getPrefetched(query: FeedQuery): Promise<FeedPage> | FeedPage | undefined {
  const isFresh =
    prefetched?.token === currentToken() && Date.now() - prefetched.requestedAt < FRESH_MS
  return isDefaultQuery(query) && isFresh ? prefetched?.page : undefined
}

/** The prefetched page, if it has arrived, is fresh and fits the query. */
export function prefetchedFeedPage(query: FeedQuery): FeedPage | undefined {
  const page = getPrefetched(query)
  return page instanceof Promise ? undefined : page
}

/** Returns the prefetched page if it is fresh and fits the query; otherwise loads one. */
export function fetchFeedPage(query: FeedQuery): Promise<FeedPage> | FeedPage {
  const page = getPrefetched(query)
  prefetched = undefined
  return page ?? loadPage(query)
}
