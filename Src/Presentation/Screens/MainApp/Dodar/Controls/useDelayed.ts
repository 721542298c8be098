import { useEffect, useState } from 'react'

/** Follows `on` with a delay: turns true after `afterMs`, and false after `untilMs`. */
export function useDelayed(target: boolean, onDelayMs: number, offDelayMs = 0): boolean {
  const [delayed, setDelayed] = useState(target && onDelayMs === 0)
  useEffect(() => {
    const timer = setTimeout(() => setDelayed(target), target ? onDelayMs : offDelayMs)
    return () => clearTimeout(timer)
  }, [target, onDelayMs, offDelayMs])
  if (target) return delayed || onDelayMs === 0
  return delayed && offDelayMs > 0
}
