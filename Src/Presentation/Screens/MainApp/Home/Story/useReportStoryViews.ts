import { useEffect, useRef } from 'react'
import { runWhenAppUnlocked } from '@/Services/AppLock/appLock'
import { viewStory } from '@/Services/Stories/storyCalls'
import { markSeen } from '@/Services/Stories/storyChanges'

/**
 * Reports each seen story to the server once, and marks them all as seen in the row above the feed
 * when the screen closes. `seenStoryId`: the current story once it has loaded, unless it is the
 * actor's own.
 */
export function useReportStoryViews(seenStoryId: string | undefined): void {
  const reportedIds = useRef(new Set<string>())
  useEffect(() => {
    if (!seenStoryId || reportedIds.current.has(seenStoryId)) return
    reportedIds.current.add(seenStoryId)
    runWhenAppUnlocked(() => {
      viewStory(seenStoryId).catch((error) => {
        console.warn('A view of a story was not reported', error)
      })
    })
  }, [seenStoryId])
  useEffect(() => {
    const seenStoryIds = reportedIds.current
    return () => markSeen(seenStoryIds)
  }, [])
}
