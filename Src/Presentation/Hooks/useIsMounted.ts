import { useEffect, useRef } from 'react'

/** Returns a check for late responses: whether the component is still mounted. */
export function useIsMounted(): () => boolean {
  const isHere = useRef(false)
  useEffect(() => {
    isHere.current = true
    return () => {
      isHere.current = false
    }
  }, [])
  return () => isHere.current
}
