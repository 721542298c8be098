import { useLayoutEffect, useState } from 'react'
import { onAppState } from '@/Platform/frame/appState'

/** Counts down to a time by the clock, since timers pause while the app is in the background. */
export function useSecondsUntil(time: number): number {
  const [now, setNow] = useState(Date.now)
  const isOver = now >= time
  // Before the next paint: `now` may be outdated when a new countdown starts.
  useLayoutEffect(() => {
    if (isOver) return
    const refresh = () => setNow(Date.now())
    refresh()
    const timer = setInterval(refresh, 1000)
    const unsubscribe = onAppState(refresh)
    return () => {
      clearInterval(timer)
      unsubscribe()
    }
  }, [isOver])
  return Math.max(0, Math.ceil((time - now) / 1000))
}
