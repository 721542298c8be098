import { useIsFocused } from '@react-navigation/native'
import { createContext, use, useEffect, useState, useSyncExternalStore } from 'react'
import { Store } from '@/Core/Store/store'
import type { Id } from '@/Core/types'
import { expectVideo, nextVideo, onNextVideo } from '@/Services/Dodar/nextVideo'
import { getFeedItemStableKey } from '@/Services/Posts/mapPost'
import type { FeedItem, SharedPostSummary } from '@/Services/Posts/records'

/** The id of the one video that may play in a list. A list gives none while its screen is away. */
export const VisibleVideosContext = createContext<string | undefined>(undefined)

/** Whether the video with one of these ids is the one that may play. */
export function useMayPlay(...ids: (Id | undefined)[]): boolean {
  const playing = use(VisibleVideosContext)
  return playing !== undefined && ids.some((id) => id !== undefined && String(id) === playing)
}

/** Whether the video at this address is the one that will probably play next. */
export function useIsNextVideo(address: string): boolean {
  const isNext = () => nextVideo() === address
  return useSyncExternalStore(onNextVideo, isNext, isNext)
}

const videoIn = (post?: FeedItem | SharedPostSummary): Id | undefined =>
  post?.feelsData || post?.postTemplateType === 'feels'
    ? (post.feelsData?.id ?? post.id)
    : undefined

/** The video that may play, from the posts in view, of which the first shows most of itself. */
export function pickVideo(inView: readonly FeedItem[]): string | undefined {
  const [picked] = inView
    .map((post) => videoIn(post) ?? videoIn(post.originalPost))
    .filter((id) => id !== undefined)
  return picked === undefined ? undefined : String(picked)
}

/** The next video that will play by itself; those behind a cover wait for the viewer. */
const firstVideo = (posts: readonly FeedItem[]): string | undefined =>
  posts.find(({ feelsData, is_18_plus }) => feelsData && !is_18_plus)?.feelsData?.videoUrl

/**
 * Lets the videos of a list play one at a time, and has the next one ready. `onVisible` goes to the
 * list, `playing` into the context around it. `keyOf`: how the list names the row of a post.
 */
export function useVisibleVideos(
  posts: readonly FeedItem[],
  keyOf: (post: FeedItem) => string = getFeedItemStableKey,
) {
  const isFocused = useIsFocused()
  const [activeFeelsId, setActiveFeelsId] = useState<string>()
  useEffect(() => {
    if (isFocused) return () => expectVideo(undefined)
  }, [isFocused])
  return {
    playing: isFocused ? activeFeelsId : undefined,
    onVisible(keys: string[], mostVisibleFirst: string[]) {
      const shown = new Map(posts.map((post) => [keyOf(post), post]))
      setActiveFeelsId(pickVideo(mostVisibleFirst.flatMap((key) => shown.get(key) ?? [])))
      if (!Store.getState().user.autoplayEnabled) return
      const last = posts.findLastIndex((post) => keys.includes(keyOf(post)))
      expectVideo(firstVideo(posts.slice(last + 1)))
    },
  }
}
