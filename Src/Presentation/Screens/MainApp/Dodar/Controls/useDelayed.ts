import { useEffect, useState } from 'react'

/** Follows `on` with a delay: turns true after `afterMs`, and false after `untilMs`. */
export function useDelayed(on: boolean, afterMs: number, untilMs = 0): boolean {
  const [isOn, setOn] = useState(on && afterMs === 0)
  useEffect(() => {
    const timer = setTimeout(() => setOn(on), on ? afterMs : untilMs)
    return () => clearTimeout(timer)
  }, [on, afterMs, untilMs])
  if (on) return isOn || afterMs === 0
  return isOn && untilMs > 0
}
