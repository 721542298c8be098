import { useEffect, useRef } from 'react'
import { onceUnlocked } from '@/Services/AppLock/appLock'
import { viewStory } from '@/Services/Stories/storyCalls'
import { markSeen } from '@/Services/Stories/storyChanges'

/**
 * Reports each seen story to the server once, and marks them all as seen in the row above the feed
 * when the screen closes. `seenId`: the current story once it has loaded, unless it is the actor's.
 */
export function useStoryReports(seenId: string | undefined): void {
  const reported = useRef(new Set<string>())
  useEffect(() => {
    if (!seenId || reported.current.has(seenId)) return
    reported.current.add(seenId)
    onceUnlocked(() => {
      viewStory(seenId).catch((error) => {
        console.warn('A view of a story was not reported', error)
      })
    })
  }, [seenId])
  useEffect(() => {
    const seen = reported.current
    return () => markSeen(seen)
  }, [])
}
