import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffectEvent, useRef } from 'react'

/** Does this whenever the person comes back to the screen; opening it loads everything anyway. */
export function useRefetchOnFocus(refetch: () => unknown): void {
  const wasSeen = useRef(false)
  const onFocus = useEffectEvent(() => {
    if (wasSeen.current) refetch()
    wasSeen.current = true
  })
  useFocusEffect(useCallback(() => onFocus(), []))
}
