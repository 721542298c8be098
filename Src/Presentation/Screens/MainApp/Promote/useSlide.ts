import { useEffect, useEffectEvent, useState } from 'react'

/** Who moves a slider by a screen reader lifts no finger. */
const REST_MS = 400

/**
 * Holds where a slider's thumb is while it moves, so that only what shows the value follows each step.
 * The rest of the screen hears of it when the thumb comes to rest.
 */
export function useSlide(value: number, onRest: (value: number) => void) {
  const [moved, setMoved] = useState<number>()
  const rest = (at: number) => {
    setMoved(undefined)
    if (at !== value) onRest(at)
  }
  const restAlone = useEffectEvent(() => moved !== undefined && rest(moved))
  useEffect(() => {
    if (moved === undefined) return
    const timer = setTimeout(() => restAlone(), REST_MS)
    return () => clearTimeout(timer)
  }, [moved])
  return { value: moved ?? value, onChange: setMoved, onDone: rest }
}
