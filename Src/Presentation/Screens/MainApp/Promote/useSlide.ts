import { useEffect, useEffectEvent, useState } from 'react'

/** Screen readers move a slider without a release event: its value is final after this pause. */
const PAUSE_MS = 400

/**
 * Holds the value of a slider while its thumb moves, so that only the components that show the
 * value render at each step. `onFinalValue`: called when the thumb rests.
 */
export function useSlide(value: number, onFinalValue: (value: number) => void) {
  const [draggedValue, setDraggedValue] = useState<number>()
  const finish = (finalValue: number) => {
    setDraggedValue(undefined)
    if (finalValue !== value) onFinalValue(finalValue)
  }
  const finishAfterPause = useEffectEvent(() => draggedValue !== undefined && finish(draggedValue))
  useEffect(() => {
    if (draggedValue === undefined) return
    const timer = setTimeout(() => finishAfterPause(), PAUSE_MS)
    return () => clearTimeout(timer)
  }, [draggedValue])
  return { value: draggedValue ?? value, onChange: setDraggedValue, onDone: finish }
}
