import { useEffect } from 'react'
import { warmVideo } from '@/Platform/players/warmVideo'
import { getNetworkQuality } from '@/Services/networkQuality'
import type { StoryItem } from '@/Services/Stories/story'

/**
 * The story in view, the author's next one and the first of the next author. The later ones load while
 * the first one shows, so that a tap or a swipe finds them there.
 */
export function storiesOnStage(
  authors: readonly StoryItem[][],
  author: number,
  story: number,
): StoryItem[] {
  const current = authors[author]?.[story]
  const next = authors[author]?.[story + 1]
  const others = [next, authors[author + 1]?.[0]].filter((upcoming) => upcoming !== undefined)
  return current ? [current, ...others] : []
}

/** Loads the beginning of the video that is next, unless the network has enough to do. */
export function useWarmVideo(address: string | undefined, isOn: boolean): void {
  useEffect(() => {
    if (!address || !isOn) return
    let end: (() => void) | undefined
    let isWanted = true
    void getNetworkQuality().then((quality) => {
      if (isWanted && quality !== 'low') end = warmVideo(address)
    })
    return () => {
      isWanted = false
      end?.()
    }
  }, [address, isOn])
}
