import { useEffect, useRef } from 'react'
import { onceUnlocked } from '@/Services/AppLock/appLock'
import { viewStory } from '@/Services/Stories/storyCalls'
import { markSeen } from '@/Services/Stories/storyChanges'

/**
 * Tells the server which stories of others were seen, each once, and the row above the feed when the
 * viewer closes. A story counts as seen when there was something to see.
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
