import { useEffect, useRef } from 'react'
import { onceUnlocked } from '@/Services/AppLock/appLock'
import { viewStory } from '@/Services/Stories/storyCalls'
import { markSeen } from '@/Services/Stories/storyChanges'

/**
 * Tells the server which stories of others were seen, each once, and the row above the feed when the
 * viewer closes. A story counts as seen when there was something to see.
 */
export function useStoryReports(seenId: string | undefined): void {
  const told = useRef(new Set<string>())
  useEffect(() => {
    if (!seenId || told.current.has(seenId)) return
    told.current.add(seenId)
    onceUnlocked(() => {
      viewStory(seenId).catch((error) => {
        console.warn('A view of a story was not reported', error)
      })
    })
  }, [seenId])
  useEffect(() => {
    const seen = told.current
    return () => markSeen(seen)
  }, [])
}
