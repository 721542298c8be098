import { useEffect, useRef } from 'react'
import { runWhenAppUnlocked } from '@/Services/AppLock/appLock'
import { viewStory } from '@/Services/Stories/storyCalls'
import { markSeen } from '@/Services/Stories/storyChanges'

/**
 * Reports each seen story to the server once, and marks them all as seen in the row above the feed
 * when the screen closes. `seenId`: the current story once it has loaded, unless it is the actor's.
 */
export function useReportStoryViews(seenId: string | undefined): void {
  const reportedIds = useRef(new Set<string>())
  useEffect(() => {
    if (!seenId || reportedIds.current.has(seenId)) return
    reportedIds.current.add(seenId)
    runWhenAppUnlocked(() => {
      viewStory(seenId).catch((error) => {
        console.warn('A view of a story was not reported', error)
      })
    })
  }, [seenId])
  useEffect(() => {
    const seenIds = reportedIds.current
    return () => markSeen(seenIds)
  }, [])
}
