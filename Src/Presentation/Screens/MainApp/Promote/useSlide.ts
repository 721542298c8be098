import { useEffect, useEffectEvent, useState } from 'react'

/** Screen readers move a slider without a release event: its value is final after this pause. */
const REST_MS = 400

/**
 * Holds the value of a slider while its thumb moves, so that only the components that show the
 * value render at each step. `onRest`: called with the final value.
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
