import { onSignOut } from '@/Core/Session/sessionTasks'
import { getWatchedFeelIds } from '@/Core/Storage/caches/feels'
import { consumeFeelsRefreshToken } from '@/Core/Storage/caches/refreshMarks'
import { createListeners } from '@/Platform/listeners'
import { unwatched } from '@/Services/Dodar/videoList'
import { type FeelEntry, normalizeFeelsCacheEntries } from '@/Services/Dodar/videoPosts'
import { fetchFeelsFeed } from '@/Services/Posts/fetchPosts'
import { withoutHidden } from '@/Services/Posts/hiddenPosts'
import { openPostList } from '@/Services/Posts/postLists'

const MOST = 10
const KEPT_MS = 300_000

let kept: { videos: FeelEntry[]; at: number } | undefined
onSignOut('clear', () => {
  kept = undefined
})

const listeners = createListeners()

export const onTrendingVideos = listeners.add

// Whoever was blocked in a list is gone from here as well.
openPostList({
  before: new Map(),
  change(change) {
    const videos = kept && (change(kept.videos) as FeelEntry[])
    if (!kept || !videos || videos === kept.videos) return
    kept.videos = videos
    listeners.tell()
  },
})

/** What is known already, without asking. */
export const knownTrendingVideos = (): FeelEntry[] =>
  unwatched(withoutHidden(kept?.videos ?? []), getWatchedFeelIds())

/** Up to ten short videos that many people watch; asked for again after five minutes. */
export async function loadTrendingVideos(): Promise<FeelEntry[]> {
  // Noted, since this load may fail and the next one has to know.
  if (consumeFeelsRefreshToken() !== null && kept) kept.at = 0
  if (kept && Date.now() - kept.at < KEPT_MS) return knownTrendingVideos()
  const sent = await fetchFeelsFeed({ limit: MOST })
  const videos = normalizeFeelsCacheEntries(sent).filter(({ is_18_plus }) => !is_18_plus)
  kept = { videos, at: Date.now() }
  return knownTrendingVideos()
}
