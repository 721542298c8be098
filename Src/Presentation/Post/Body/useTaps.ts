import { useRef } from 'react'

const DOUBLE_TAP_MS = 300

/** Detects double taps. This delays `onTap`, but only if there is an `onDoubleTap`. */
export function useTaps(onTap?: () => void, onDoubleTap?: () => void): (() => void) | undefined {
  const waiting = useRef<ReturnType<typeof setTimeout>>(undefined)
  if (!onDoubleTap) return onTap
  return () => {
    if (waiting.current) {
      clearTimeout(waiting.current)
      waiting.current = undefined
      onDoubleTap()
      return
    }
    waiting.current = setTimeout(() => {
      waiting.current = undefined
      onTap?.()
    }, DOUBLE_TAP_MS)
  }
}
