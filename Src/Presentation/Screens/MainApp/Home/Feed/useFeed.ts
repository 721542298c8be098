import { useEffect, useState, useSyncExternalStore } from 'react'
import { cacheFeed, clearCachedFeed, getCachedFeed } from '@/Core/Storage/caches/feed'
import { Store } from '@/Core/Store/store'
import { loadProblemOf } from '@/Presentation/Components/loadProblem'
import { fetchFeedPage } from '@/Services/Posts/feedPages'
import { withoutHidden } from '@/Services/Posts/hiddenPosts'
import type { FeedItem } from '@/Services/Posts/records'
import type { FeedScope } from './feedScope'
import {
  type FeedEvent,
  type FeedPhase,
  feedReducer,
  NOTHING_YET,
  wantsMoreAtOnce,
} from './feedState'

const stored = (key: string) => {
  const posts = getCachedFeed<FeedItem>(key)
  return posts && withoutHidden(posts)
}

/** Loads the posts of one scope at a time. A new load takes the place of the one under way. */
export function createFeed() {
  let state = NOTHING_YET
  let scope: FeedScope | undefined
  const listeners = new Set<() => void>()

  const tell = (event: FeedEvent) => {
    const next = feedReducer(state, event)
    if (next === state) return
    state = next
    for (const listener of listeners) listener()
  }

  async function load(phase: FeedPhase & ('loading' | 'refreshing' | 'loadingMore')) {
    if (!scope) return
    const { key, query } = scope
    const run = state.run + 1
    tell({ type: 'started', run, phase })
    const offset = phase === 'loadingMore' ? state.offset : undefined
    try {
      const answer = fetchFeedPage({ ...query, offset }, Store.getState().user.token)
      const page = answer instanceof Promise ? await answer : answer
      tell({ type: 'arrived', run, page })
    } catch (error) {
      console.warn('Loading the feed failed:', error)
      return tell({ type: 'failed', run, problem: loadProblemOf(error), stored: stored(key) })
    }
    if (state.run !== run) return
    cacheFeed(state.posts, key)
    if (wantsMoreAtOnce(state)) void load('loadingMore')
  }

  return {
    read: () => state,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    open(next: FeedScope) {
      if (JSON.stringify(next) === JSON.stringify(scope)) return
      // Stored posts are of use at the next start only, and then for the scope shown last.
      if (scope) clearCachedFeed()
      scope = next
      void load('loading')
    },
    refresh: () => load(state.posts.length ? 'refreshing' : 'loading'),
    more() {
      if (['ready', 'failed', 'moreFailed'].includes(state.phase)) void load('loadingMore')
    },
    changePosts(change: (posts: FeedItem[]) => FeedItem[]) {
      tell({ type: 'changed', change })
      // Blocking an author can leave next to nothing.
      if (wantsMoreAtOnce(state)) void load('loadingMore')
    },
  }
}

export function useFeed(scope: FeedScope) {
  // Opened at once, since its first page may be there already.
  const [feed] = useState(() => {
    const first = createFeed()
    first.open(scope)
    return first
  })
  const state = useSyncExternalStore(feed.subscribe, feed.read)
  useEffect(() => feed.open(scope), [feed, scope])
  return { feed, state }
}
