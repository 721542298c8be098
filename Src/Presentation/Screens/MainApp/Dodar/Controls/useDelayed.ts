import { useEffect, useState } from 'react'

/** Follows `target` with a delay: turns true after `onDelayMs`, and false after `offDelayMs`. */
export function useDelayed(target: boolean, onDelayMs: number, offDelayMs = 0): boolean {
  const [delayed, setDelayed] = useState(target && onDelayMs === 0)
  useEffect(() => {
    const timer = setTimeout(() => setDelayed(target), target ? onDelayMs : offDelayMs)
    return () => clearTimeout(timer)
  }, [target, onDelayMs, offDelayMs])
  // Without a delay, follow `target` in the same render.
  if (target) return delayed || onDelayMs === 0
  return delayed && offDelayMs > 0
}
