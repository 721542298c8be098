import type { Id } from '@/Core/types'
import { getFeedItemStableKey as keyOf } from '@/Services/Posts/reading/mapPost'
import type { FeelEntry } from './videoPosts'

/**
 * The list of short videos in the pager. Loading more never moves or replaces the video that plays:
 * rows are only added after it and only dropped well before it.
 */
type Videos = FeelEntry[]

const MOST = 60
/**
 * How many videos to drop at once. Only two on each side of the one in view are rendered: dropping
 * more would briefly show a wrong video.
 */
const MOST_AT_ONCE = 2
/** How many videos before the one in view are cached, and stay when a long list is shortened. */
const KEPT_BEFORE = 5
const KEPT_AFTER = 6
/** Limits the ids in a URL: proxies refuse URLs that are too long, and people pay for the data. */
const MOST_LETTERS = 6000
/** Letters that an encoded comma takes in a URL: "%2C". */
const COMMA = 3

/** The id of a video in requests and in the list of watched ones: usually shorter than its key. */
export const numberOf = (video: FeelEntry): string => String(video.id || keyOf(video))

const indexOfKey = (videos: Videos, key: string | undefined): number =>
  videos.findIndex((video) => keyOf(video) === key)

/** The videos that the person has not watched yet; all videos if every one was watched. */
export function unwatched(videos: Videos, watched: ReadonlySet<Id>): Videos {
  const seen = new Set(Array.from(watched, String))
  const fresh = videos.filter((video) => !seen.has(numberOf(video)))
  return fresh.length ? fresh : videos
}

/** Ids that the server should not send again, latest first: listed videos, then watched ones. */
export function idsToLeaveOut(listed: Iterable<Id>, watched: Iterable<Id>): string[] {
  const latestFirst = [listed, watched].flatMap((ids) => Array.from(ids, String).reverse())
  let left = MOST_LETTERS
  return [...new Set(latestFirst)].filter((id) => {
    left -= id.length + COMMA
    return left >= 0
  })
}

/** Adds a page at the end. The same list comes back when the page holds nothing new. */
export function withPage(videos: Videos, page: Videos): Videos {
  const keys = new Set(videos.map(keyOf))
  const fresh = page.filter((video) => !keys.has(keyOf(video)) && keys.add(keyOf(video)))
  return fresh.length ? [...videos, ...fresh] : videos
}

/** Inserts a page after the video in view and the next one, which a swipe may already show. */
export function withPageSoon(videos: Videos, page: Videos, inView: string | undefined): Videos {
  const all = withPage(videos, page)
  if (all === videos) return videos
  const at = Math.max(0, indexOfKey(videos, inView)) + 2
  return [...videos.slice(0, at), ...all.slice(videos.length), ...videos.slice(at)]
}

/** Drops the first videos of a long list. Call it after a swipe, or a wrong video shows briefly. */
export function withoutFirst(videos: Videos, inView: string | undefined): Videos {
  const before = indexOfKey(videos, inView) - KEPT_BEFORE
  const spare = Math.min(videos.length - MOST, before, MOST_AT_ONCE)
  return spare > 0 ? videos.slice(spare) : videos
}

/** Moves or adds this video to the start of the list. */
export const beginningWith = (video: FeelEntry, videos: Videos): Videos => [
  video,
  ...videos.filter(
    (other) =>
      keyOf(other) !== keyOf(video) && other.feelsData.videoUrl !== video.feelsData.videoUrl,
  ),
]

/** The video in view. `index` is the fallback for a video that has left the list. */
export interface Place {
  key?: string
  index: number
}

/** The keys of the video in view and the next ones: only these may get a player. */
export function playersFor(videos: Videos, { key, index }: Place, most = 3): string[] {
  const found = indexOfKey(videos, key)
  const at = found < 0 ? Math.min(index, videos.length - 1) : found
  return videos.slice(Math.max(0, at), Math.max(0, at) + most).map(keyOf)
}

/** The videos around the one in view, which are cached for the next start of the app. */
export function aroundPlace(videos: Videos, key: string | undefined): Videos {
  const at = Math.max(0, indexOfKey(videos, key))
  return videos.slice(Math.max(0, at - KEPT_BEFORE), at + KEPT_AFTER + 1)
}
