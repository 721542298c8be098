import type { LoadProblem } from '@/Presentation/Components/loadProblem'
import type { FeedPage } from '@/Services/Posts/feedPages'
import { getFeedItemStableKey } from '@/Services/Posts/mapPost'
import type { FeedItem } from '@/Services/Posts/records'

/** "failed": the first page or a refresh; the posts that were there are still shown. */
export type FeedPhase =
  'loading' | 'refreshing' | 'loadingMore' | 'ready' | 'ended' | 'failed' | 'moreFailed'

export interface FeedState {
  phase: FeedPhase
  /** The load that counts. What others bring is for a feed that is no longer shown. */
  run: number
  posts: FeedItem[]
  /** Where the server goes on. */
  offset: number
  /** Pages in a row that held nothing new. */
  fruitless: number
  /** Why the last load failed. */
  problem?: LoadProblem
}

export type FeedEvent =
  | { type: 'started'; run: number; phase: 'loading' | 'refreshing' | 'loadingMore' }
  | { type: 'arrived'; run: number; page: FeedPage }
  | { type: 'failed'; run: number; problem: LoadProblem; stored: FeedItem[] | null }
  | { type: 'changed'; change: (posts: FeedItem[]) => FeedItem[] }

export const NOTHING_YET: FeedState = {
  phase: 'loading',
  run: 0,
  posts: [],
  offset: 0,
  fruitless: 0,
}

// A server that repeats itself must not keep the phone busy for ever.
const MOST_FRUITLESS = 5

/** The posts of a page that are not there yet: pages overlap when new posts come in on the server. */
function newIn(page: FeedItem[], posts: FeedItem[]): FeedItem[] {
  const keys = new Set(posts.map(getFeedItemStableKey))
  return page.filter((post) => {
    const key = getFeedItemStableKey(post)
    return !keys.has(key) && keys.add(key)
  })
}

function withPage(state: FeedState, { posts: page, received }: FeedPage): FeedState {
  const isNext = state.phase === 'loadingMore'
  const former = isNext ? state.posts : []
  const fresh = newIn(page, former)
  const fruitless = fresh.length ? 0 : state.fruitless + 1
  return {
    ...state,
    phase: received > 0 && fruitless < MOST_FRUITLESS ? 'ready' : 'ended',
    posts: [...former, ...fresh],
    offset: (isNext ? state.offset : 0) + received,
    fruitless,
  }
}

export function feedReducer(state: FeedState, event: FeedEvent): FeedState {
  if (event.type === 'changed') {
    const posts = event.change(state.posts)
    return posts === state.posts ? state : { ...state, posts }
  }
  if (event.type === 'started') {
    const { run, phase } = event
    return phase === 'loading'
      ? { ...NOTHING_YET, run }
      : { ...state, run, phase, problem: undefined }
  }
  if (event.run !== state.run) return state
  if (event.type === 'arrived') return withPage(state, event.page)
  if (state.phase === 'loadingMore') {
    return { ...state, phase: 'moreFailed', problem: event.problem }
  }
  const posts = state.posts.length ? state.posts : (event.stored ?? [])
  return {
    ...state,
    phase: 'failed',
    posts,
    offset: state.offset || posts.length,
    problem: event.problem,
  }
}

/** A few posts do not fill a window, so nobody could scroll on to the next page. */
export const wantsMoreAtOnce = ({ phase, posts, fruitless }: FeedState): boolean =>
  phase === 'ready' && (posts.length < 3 || fruitless > 0)
