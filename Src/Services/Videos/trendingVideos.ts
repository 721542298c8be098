import { onSignOut } from '@/Core/Session/sessionTasks'
import { getWatchedFeelIds } from '@/Core/Storage/caches/feels'
import { consumeFeelsRefreshToken } from '@/Core/Storage/caches/refreshMarks'
import { fetchFeelsFeed } from '@/Services/Posts/fetchPosts'
import { getFeedItemStableKey, mapBackendPosts } from '@/Services/Posts/mapPost'
import type { FeedItem } from '@/Services/Posts/records'
import { sentIn } from '@/Services/sentIn'

const MOST = 10
const KEPT_MS = 300_000

let kept: { videos: FeedItem[]; at: number } | undefined
onSignOut('clear', () => {
  kept = undefined
})

/** Those that the viewer has not seen yet; all of them when nothing else is left. */
function unseen(videos: FeedItem[]): FeedItem[] {
  const watched = new Set(Array.from(getWatchedFeelIds(), String))
  const fresh = videos.filter((video) => !watched.has(getFeedItemStableKey(video)))
  return fresh.length ? fresh : videos
}

/** What is known already, without asking. */
export const knownTrendingVideos = (): FeedItem[] => (kept ? unseen(kept.videos) : [])

/** Up to ten short videos that many people watch; asked for again after five minutes. */
export async function loadTrendingVideos(token: string | null): Promise<FeedItem[]> {
  // Noted, since this load may fail and the next one has to know.
  if (consumeFeelsRefreshToken() !== null && kept) kept.at = 0
  if (kept && Date.now() - kept.at < KEPT_MS) return knownTrendingVideos()
  const sent = sentIn(await fetchFeelsFeed({ limit: MOST }, token))
  const videos = mapBackendPosts(sent).filter(
    ({ feelsData, is_18_plus }) => feelsData?.videoUrl && !is_18_plus,
  )
  kept = { videos, at: Date.now() }
  return unseen(videos)
}
