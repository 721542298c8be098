import { useEffect } from 'react'
import { preloadVideo } from '@/Platform/players/preloadVideo'
import { getNetworkQuality } from '@/Services/networkQuality'
import type { StoryItem } from '@/Services/Stories/story'

/**
 * The story in view, the author's next one and the first of the next author. The last two preload,
 * so that they show at once after a tap or a swipe.
 */
export function pickSlides(
  storiesByAuthor: readonly StoryItem[][],
  authorIndex: number,
  storyIndex: number,
): StoryItem[] {
  const current = storiesByAuthor[authorIndex]?.[storyIndex]
  const next = storiesByAuthor[authorIndex]?.[storyIndex + 1]
  const upcoming = [next, storiesByAuthor[authorIndex + 1]?.[0]].filter(
    (story) => story !== undefined,
  )
  return current ? [current, ...upcoming] : []
}

/** Preloads the beginning of the next video, unless the network is slow. */
export function usePreloadVideo(url: string | undefined, isEnabled: boolean): void {
  useEffect(() => {
    if (!url || !isEnabled) return
    let stopPreload: (() => void) | undefined
    let isMounted = true
    void getNetworkQuality().then((quality) => {
      if (isMounted && quality !== 'low') stopPreload = preloadVideo(url)
    })
    return () => {
      isMounted = false
      stopPreload?.()
    }
  }, [url, isEnabled])
}
