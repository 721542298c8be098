import { useEffect, useRef } from 'react'
import { onReconnect } from '@/Platform/network/network'
import { type PagedListState, usePagedList } from '@/Presentation/Loading/usePagedList'
import { withPage } from '@/Services/Dodar/videoList'
import {
  enoughKeptVideos,
  fetchVideoPage,
  keptVideos,
  type VideoTab,
} from '@/Services/Dodar/videoPages'
import type { FeelEntry } from '@/Services/Dodar/videoPosts'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'

export interface VideoList extends PagedListState<FeelEntry> {
  /** Tells which video is in view, so that the list keeps it. */
  setInView(key: string): void
}

/** The videos of a tab. They load at its first visit and stay. */
export function useVideoList(tab: VideoTab, isOpen: boolean): VideoList {
  const inView = useRef<string>(undefined)
  const isOpening = useRef(true)
  // The unwatched ones of the last time are enough to begin with.
  const kept = () => {
    const rows = tab === 'trending' ? enoughKeptVideos() : undefined
    return rows && { rows, received: rows.length }
  }
  const list = usePagedList<FeelEntry>(isOpen ? tab : null, {
    keyOf: getFeedItemStableKey,
    load({ rows, page }) {
      const begun = isOpening.current ? kept() : undefined
      isOpening.current = false
      return begun ?? fetchVideoPage(tab, { listed: rows, isFirst: page === 1 })
    },
    ready: kept,
    fewest: 3,
    join: (rows, page) => withPage(rows, page, inView.current),
    stored: () => (tab === 'trending' && !enoughKeptVideos() ? keptVideos() : null),
  })
  useNextTry(list)
  return {
    ...list,
    setInView(key) {
      inView.current = key
    },
  }
}

const FIRST_WAIT_MS = 2000
const LONGEST_WAIT_MS = 60_000

/** Asks again for what did not come, each time after a longer wait, and when there is a network. */
function useNextTry({ phase, rows, more }: PagedListState<FeelEntry>) {
  const failures = useRef(0)
  const isMissing = rows.length > 0 && (phase === 'failed' || phase === 'moreFailed')
  useEffect(() => {
    if (phase === 'ready' || phase === 'ended') failures.current = 0
    if (!isMissing) return
    const wait = Math.min(LONGEST_WAIT_MS, FIRST_WAIT_MS * 2 ** failures.current)
    failures.current += 1
    const timer = setTimeout(more, wait)
    const stopWatching = onReconnect(more)
    return () => {
      clearTimeout(timer)
      stopWatching()
    }
  }, [isMissing, phase, more])
}
