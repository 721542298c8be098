import { useRef } from 'react'

const DOUBLE_TAP_MS = 300

/** Detects double taps. This delays `onTap`, but only if there is an `onDoubleTap`. */
export function useDoubleTap(
  onTap?: () => void,
  onDoubleTap?: () => void,
): (() => void) | undefined {
  const tapTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  if (!onDoubleTap) return onTap
  return () => {
    if (tapTimer.current) {
      clearTimeout(tapTimer.current)
      tapTimer.current = undefined
      onDoubleTap()
      return
    }
    tapTimer.current = setTimeout(() => {
      tapTimer.current = undefined
      onTap?.()
    }, DOUBLE_TAP_MS)
  }
}
