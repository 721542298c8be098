import { listIn } from '@/Core/readers'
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
 * The next videos of a tab that are not listed there, and in "trending" were not seen lately. `isFirst`: the list
 * begins with them.
 */
export async function fetchVideoPage(
  tab: VideoTab,
  { listed, isFirst }: { listed: FeelEntry[]; isFirst: boolean },
): Promise<VideoPage> {
  const load = async (excludePostIds: string[]) => {
    const sent = listIn(await fetches[tab]({ limit: PAGE_SIZE, excludePostIds }))
    const rows = withoutHidden(normalizeFeelsCacheEntries(sent))
    return { rows, received: sent.length }
  }
  // There are few of those whom the person follows, and they want to find each again.
  const watched = tab === 'following' ? [] : getWatchedFeelIds()
  const page = await load(idsToLeaveOut(listed, watched))
  // Who has seen everything there is begins again.
  return page.received || !isFirst ? page : load([])
}

/** What the phone keeps, so that the first video can play before any request has answered. */
export const keptVideos = (): FeelEntry[] =>
  unwatched(withoutHidden(normalizeFeelsCacheEntries(getCachedFeels())), getWatchedFeelIds())

/** Loads some videos for the first opening of the pager. */
export async function prefetchVideos(isCancelled: () => boolean): Promise<void> {
  try {
    const { rows } = await fetchVideoPage('trending', { listed: [], isFirst: true })
    if (rows.length && !isCancelled()) cacheFeels(rows)
  } catch {
    // The pager asks again by itself.
  }
}
