import { cacheFeels, getCachedFeels, getWatchedFeelIds } from '@/Core/Storage/caches/feels'
import { fetchFeelsFeed, fetchFollowingFeelsFeed } from '@/Services/Posts/fetchPosts'
import { withoutHidden } from '@/Services/Posts/hiddenPosts'
import { idsToLeaveOut, unwatched } from './videoList'
import { type FeelEntry, normalizeFeelsCacheEntries } from './videoPosts'

export type VideoTab = 'trending' | 'following'

const PAGE_SIZE = 15

const fetches = { trending: fetchFeelsFeed, following: fetchFollowingFeelsFeed }

export interface VideoPage {
  rows: FeelEntry[]
  received: number
}

/**
 * The next videos of a tab that are neither listed there nor were seen lately. `isFirst`: the list
 * begins with them.
 */
export async function fetchVideoPage(
  tab: VideoTab,
  { listed, isFirst }: { listed: FeelEntry[]; isFirst: boolean },
  token: string | null,
): Promise<VideoPage> {
  const load = async (excludePostIds: string[]) => {
    const { responseObject } = await fetches[tab]({ limit: PAGE_SIZE, excludePostIds }, token)
    const rows = withoutHidden(normalizeFeelsCacheEntries(responseObject))
    return { rows, received: Array.isArray(responseObject) ? responseObject.length : 0 }
  }
  const page = await load(idsToLeaveOut(listed, getWatchedFeelIds()))
  // Who has seen everything there is begins again.
  return page.received || !isFirst ? page : load([])
}

/** What the phone keeps, so that the first video can play before any request has answered. */
export const keptVideos = (): FeelEntry[] =>
  unwatched(withoutHidden(normalizeFeelsCacheEntries(getCachedFeels())), getWatchedFeelIds())

/** Loads some videos for the first opening of the pager. */
export async function prefetchVideos(token: string, isCancelled: () => boolean): Promise<void> {
  try {
    const { rows } = await fetchVideoPage('trending', { listed: [], isFirst: true }, token)
    if (rows.length && !isCancelled()) cacheFeels(rows)
  } catch {
    // The pager asks again by itself.
  }
}
