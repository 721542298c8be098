import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffectEvent } from 'react'
import { onBack } from '@/Platform/touch/back'

/** While `isOpen`, the phone's back button calls `close` instead of leaving the screen. */
export function useCloseOnBack(isOpen: boolean, close: () => void): void {
  const onClose = useEffectEvent(close)
  useFocusEffect(
    useCallback(() => {
      if (!isOpen) return
      return onBack(() => {
        onClose()
        return true
      })
    }, [isOpen]),
  )
}
