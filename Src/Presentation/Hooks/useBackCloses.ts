import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffectEvent } from 'react'
import { onBack } from '@/Platform/touch/back'

/** The phone's back button closes this instead of the screen, while it is open. */
export function useBackCloses(isOpen: boolean, close: () => void): void {
  const closeNow = useEffectEvent(close)
  useFocusEffect(
    useCallback(() => {
      if (!isOpen) return
      return onBack(() => {
        closeNow()
        return true
      })
    }, [isOpen]),
  )
}
