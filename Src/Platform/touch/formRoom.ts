import { createContext, useContext, useEffect } from 'react'

/** Sets how much space below the focused field the form has to keep visible. */
export const SpaceBelowContext = createContext<(height: number) => void>(() => {})

/** Keeps space visible for what is shown below a field during input, such as suggestions. */
export function useSpaceBelow(height: number): void {
  const requestSpace = useContext(SpaceBelowContext)
  useEffect(() => {
    if (height === 0) return
    requestSpace(height)
    return () => requestSpace(0)
  }, [requestSpace, height])
}
