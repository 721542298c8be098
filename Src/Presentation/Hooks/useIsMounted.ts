import { useEffect, useRef } from 'react'

/** For an answer that comes late: whether what asked for it is still there. */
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
