import { createContext, useContext, useEffect } from 'react'

/** Takes how much of the form below its focused field has to stay in sight. */
export const FormRoom = createContext<(height: number) => void>(() => {})

/** For what a field shows beneath itself while the person fills it in, such as suggestions. */
export function useRoomBelow(height: number): void {
  const ask = useContext(FormRoom)
  useEffect(() => {
    if (height === 0) return
    ask(height)
    return () => ask(0)
  }, [ask, height])
}
