import { useEffect } from 'react'
import { warmVideo } from '@/Platform/players/warmVideo'
import { getNetworkQuality } from '@/Services/networkQuality'
import type { StoryItem } from '@/Services/Stories/story'

/**
 * The story in view, the author's next one and the first of the next author. The last two preload,
 * so that they show at once after a tap or a swipe.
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

/** Preloads the beginning of the next video, unless the network is slow. */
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
