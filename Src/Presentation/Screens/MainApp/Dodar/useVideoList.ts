import { useEffect, useRef } from 'react'
import { onReconnect } from '@/Platform/network/network'
import { type PagedListState, usePagedList } from '@/Presentation/Loading/usePagedList'
import { numberOf, withPage } from '@/Services/Dodar/videoList'
import {
  enoughKeptVideos,
  fetchVideoPage,
  keptVideos,
  type VideoTab,
} from '@/Services/Dodar/videoPages'
import type { FeelEntry } from '@/Services/Dodar/videoPosts'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'

export type VideoList = PagedListState<FeelEntry>

/** The videos of a tab. They load at its first visit and stay. */
export function useVideoList(tab: VideoTab, isOpen: boolean): VideoList {
  const isOpening = useRef(true)
  /** All that were listed since the last refresh: the list drops its first ones. */
  const listed = useRef(new Set<string>())
  const isAgain = useRef(false)
  // The unwatched ones of the last time are enough to begin with.
  const kept = () => {
    const rows = tab === 'trending' ? enoughKeptVideos() : undefined
    return rows && { rows, received: rows.length }
  }
  /** Others than those of the former list, which may come again after them. */
  const first = async (former: FeelEntry[]) => {
    listed.current.clear()
    const page = await fetchVideoPage(tab, { listed: former.map(numberOf), isFirst: true })
    isAgain.current = page.isAgain === true
    return page
  }
  const list = usePagedList<FeelEntry>(isOpen ? tab : null, {
    keyOf: getFeedItemStableKey,
    load({ rows, page }) {
      const begun = isOpening.current ? kept() : undefined
      isOpening.current = false
      if (page === 1) return begun ?? first(rows)
      for (const video of rows) listed.current.add(numberOf(video))
      return fetchVideoPage(tab, {
        listed: listed.current,
        isFirst: false,
        isAgain: isAgain.current,
      })
    },
    ready: kept,
    fewest: 3,
    join: withPage,
    stored: () => (tab === 'trending' && !enoughKeptVideos() ? keptVideos() : null),
  })
  useNextTry(list)
  return list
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
