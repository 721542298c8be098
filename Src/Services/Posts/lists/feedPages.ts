import { listIn } from '@/Core/readers'
import { currentToken } from '@/Core/Session/token'
import { Store } from '@/Core/Store/store'
import { settings } from '@/Core/settings'
import { send } from '@/Platform/network/http'
import { mapBackendPosts } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { type FeedQuery, fetchFeed } from './fetchPosts'
import { withoutHidden } from './hiddenPosts'
import { withLatestChanges } from './postLists'
import { withRecentPosts } from './recentPosts'

const PAGE_SIZE = 15
const FRESH_MS = 60_000

interface FeedPage {
  rows: FeedItem[]
  /** How many the server sent, with those that are not shown: the next page begins after them. */
  received: number
}

/** The first page of everything. */
const isGeneral = (query: FeedQuery) => Object.values(query).every((value) => !value)

async function load(query: FeedQuery): Promise<FeedPage> {
  const askedAt = Date.now()
  const response = listIn(await fetchFeed({ limit: PAGE_SIZE, ...query }))
  const posts = withLatestChanges(withoutHidden(mapBackendPosts(response)), askedAt)
  return {
    rows: isGeneral(query) ? withRecentPosts(posts) : posts,
    received: response.length,
  }
}

let early: { token: string | null; page: Promise<FeedPage> | FeedPage; askedAt: number } | undefined

/** The first picture comes sooner when the network has found its server by then. */
function openWayToMedia(): void {
  const address = settings.mediaUrl
  if (address) send({ method: 'HEAD', address }).catch(() => {})
}

/** Asks for the first page of the general feed before a screen shows it to whoever is signed in. */
export function fetchFirstPageEarly(): void {
  const { isLogin, isProfileComplete } = Store.getState().user
  if (!isLogin || !isProfileComplete) return
  const page = load({})
  openWayToMedia()
  const own = {
    token: currentToken(),
    page: page as Promise<FeedPage> | FeedPage,
    askedAt: Date.now(),
  }
  early = own
  page.then(
    (arrived) => {
      own.page = arrived
    },
    // Whoever takes the page hears of the failure.
    () => {},
  )
}

function earlyPage(query: FeedQuery): Promise<FeedPage> | FeedPage | undefined {
  const isFresh = early?.token === currentToken() && Date.now() - early.askedAt < FRESH_MS
  return isGeneral(query) && isFresh ? early?.page : undefined
}

/** The page that was asked for early, when it is there. */
export function readyFeedPage(query: FeedQuery): FeedPage | undefined {
  const page = earlyPage(query)
  return page instanceof Promise ? undefined : page
}

/** Takes the page that was asked for early, or asks for one. */
export function fetchFeedPage(query: FeedQuery): Promise<FeedPage> | FeedPage {
  const page = earlyPage(query)
  early = undefined
  return page ?? load(query)
}
