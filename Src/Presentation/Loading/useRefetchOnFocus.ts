import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffectEvent, useRef } from 'react'

/** Calls `refetch` when the user returns to the screen. On opening, the screen loads anyway. */
export function useRefetchOnFocus(refetch: () => unknown): void {
  const wasSeen = useRef(false)
  const onFocus = useEffectEvent(() => {
    if (wasSeen.current) refetch()
    wasSeen.current = true
  })
  useFocusEffect(useCallback(() => onFocus(), []))
}
