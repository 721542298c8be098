import { createContext, useContext, useEffect } from 'react'

/** Sets how much space below the focused field the form has to keep visible. */
export const FormRoom = createContext<(height: number) => void>(() => {})

/** Keeps space visible for what is shown below a field during input, such as suggestions. */
export function useRoomBelow(height: number): void {
  const ask = useContext(FormRoom)
  useEffect(() => {
    if (height === 0) return
    ask(height)
    return () => ask(0)
  }, [ask, height])
}
