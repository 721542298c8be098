import { useIsFocused } from '@react-navigation/native'
import { useEffect, useReducer } from 'react'
import { useScreenReader } from '@/Platform/touch/screenReader'
import { useIsForeground } from '@/Presentation/Hooks/useIsForeground'
import {
  type ClockAction,
  elapsedAt,
  type PauseReason,
  reduceStoryClock,
  type StoryClock,
  startClock,
} from '@/Services/Stories/storyClock'

/** How late a video may report its end before the next story starts anyway. */
const MAX_END_DELAY_MS = 1500

interface StoryClockOptions {
  storyCounts: readonly number[]
  initialGroupIndex: number
  initialStoryIndex?: number
  /** A sheet, menu or dialog is open over the stories. */
  isCovered: boolean
  /** Whether the story reports its own end, as videos do. Then the timer is only a fallback. */
  reportsOwnEnd(clock: StoryClock): boolean
}

/** Runs the story clock, and pauses it while the stories cannot be seen. */
export function useStoryClock({
  storyCounts,
  initialGroupIndex,
  initialStoryIndex,
  isCovered,
  reportsOwnEnd,
}: StoryClockOptions) {
  const [clock, dispatchAt] = useReducer(
    (state: StoryClock, { action, time }: { action: ClockAction; time: number }) =>
      reduceStoryClock(state, action, time),
    undefined,
    () => startClock(storyCounts, initialGroupIndex, initialStoryIndex),
  )
  const dispatch = (action: ClockAction) => dispatchAt({ action, time: Date.now() })

  const isFocused = useIsFocused()
  const isActive = useIsForeground()
  const setPaused = (reason: PauseReason, isPaused: boolean) =>
    dispatchAt({ action: { type: 'hold', reason, isPaused }, time: Date.now() })
  const isHidden = isCovered || !isFocused
  // biome-ignore lint/correctness/useExhaustiveDependencies: only when `isHidden` changes
  useEffect(() => setPaused('cover', isHidden), [isHidden])
  // biome-ignore lint/correctness/useExhaustiveDependencies: only when `isActive` changes
  useEffect(() => setPaused('away', !isActive), [isActive])

  const hasOwnEnd = reportsOwnEnd(clock)
  // With a screen reader, photos and texts stay until the person moves on. Videos still end.
  const waitsForTap = useScreenReader() && !hasOwnEnd
  useEffect(() => {
    if (clock.runningSince === undefined || waitsForTap) return
    // Videos report their own end: for them the timer only steps in if that report is late.
    const remainingMs =
      clock.lengthMs - elapsedAt(clock, Date.now()) + (hasOwnEnd ? MAX_END_DELAY_MS : 0)
    const timer = setTimeout(
      () => dispatchAt({ action: { type: 'next' }, time: Date.now() }),
      Math.max(0, remainingMs),
    )
    return () => clearTimeout(timer)
  }, [clock, hasOwnEnd, waitsForTap])

  return { clock, dispatch }
}
