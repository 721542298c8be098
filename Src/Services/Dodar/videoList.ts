import type { Id } from '@/Core/types'
import { getFeedItemStableKey as keyOf } from '@/Services/Posts/reading/mapPost'
import type { FeelEntry } from './videoPosts'

/**
 * The list of short videos in the pager. Loading more never moves or replaces the video that plays:
 * rows are only added after it and only dropped well before it.
 */
type Videos = FeelEntry[]

const MAX_VIDEOS = 60
/**
 * How many videos to drop at once. Only two on each side of the one in view are rendered: dropping
 * more would briefly show a wrong video.
 */
const MAX_DROPPED = 2
/** How many videos before the one in view are cached, and stay when a long list is shortened. */
const KEPT_BEFORE = 5
const KEPT_AFTER = 6
/** Limits the ids in a URL: proxies refuse URLs that are too long, and people pay for the data. */
const MAX_IDS_LENGTH = 6000
/** Letters that an encoded comma takes in a URL: "%2C". */
const COMMA_LENGTH = 3

/** The id of a video in requests and in the list of watched ones: usually shorter than its key. */
export const videoId = (video: FeelEntry): string => String(video.id || keyOf(video))

const indexOfKey = (videos: Videos, key: string | undefined): number =>
  videos.findIndex((video) => keyOf(video) === key)

/** The videos that the person has not watched yet; all videos if every one was watched. */
export function preferUnwatched(videos: Videos, watched: ReadonlySet<Id>): Videos {
  const watchedIds = new Set(Array.from(watched, String))
  const unwatched = videos.filter((video) => !watchedIds.has(videoId(video)))
  return unwatched.length ? unwatched : videos
}

/** Ids that the server should not send again, latest first: listed videos, then watched ones. */
export function idsToExclude(listed: Iterable<Id>, watched: Iterable<Id>): string[] {
  const latestFirst = [listed, watched].flatMap((ids) => Array.from(ids, String).reverse())
  let remaining = MAX_IDS_LENGTH
  return [...new Set(latestFirst)].filter((id) => {
    remaining -= id.length + COMMA_LENGTH
    return remaining >= 0
  })
}

/** Adds a page at the end. The same list comes back when the page holds nothing new. */
export function appendPage(videos: Videos, page: Videos): Videos {
  const keys = new Set(videos.map(keyOf))
  const added = page.filter((video) => !keys.has(keyOf(video)) && keys.add(keyOf(video)))
  return added.length ? [...videos, ...added] : videos
}

/** Inserts a page after the video in view and the next one, which a swipe may already show. */
export function insertPageAfterNext(
  videos: Videos,
  page: Videos,
  currentKey: string | undefined,
): Videos {
  const extended = appendPage(videos, page)
  if (extended === videos) return videos
  const index = Math.max(0, indexOfKey(videos, currentKey)) + 2
  return [...videos.slice(0, index), ...extended.slice(videos.length), ...videos.slice(index)]
}

/** Drops the first videos of a long list. Call it after a swipe, or a wrong video shows briefly. */
export function dropFirst(videos: Videos, currentKey: string | undefined): Videos {
  const droppable = indexOfKey(videos, currentKey) - KEPT_BEFORE
  const dropCount = Math.min(videos.length - MAX_VIDEOS, droppable, MAX_DROPPED)
  return dropCount > 0 ? videos.slice(dropCount) : videos
}

/** Moves or adds this video to the start of the list. */
export const moveToStart = (video: FeelEntry, videos: Videos): Videos => [
  video,
  ...videos.filter(
    (other) =>
      keyOf(other) !== keyOf(video) && other.feelsData.videoUrl !== video.feelsData.videoUrl,
  ),
]

/** The video in view. `index` is the fallback for a video that has left the list. */
export interface VideoPosition {
  key?: string
  index: number
}

/** The keys of the video in view and the next ones: only these may get a player. */
export function keysWithPlayer(
  videos: Videos,
  { key, index }: VideoPosition,
  maxPlayers = 3,
): string[] {
  const foundIndex = indexOfKey(videos, key)
  const currentIndex = foundIndex < 0 ? Math.min(index, videos.length - 1) : foundIndex
  return videos.slice(Math.max(0, currentIndex), Math.max(0, currentIndex) + maxPlayers).map(keyOf)
}

/** The videos around the one in view, which are cached for the next start of the app. */
export function videosAround(videos: Videos, key: string | undefined): Videos {
  const index = Math.max(0, indexOfKey(videos, key))
  return videos.slice(Math.max(0, index - KEPT_BEFORE), index + KEPT_AFTER + 1)
}
