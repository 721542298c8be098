import { useIsFocused } from '@react-navigation/native'
import { type ReactNode, useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { PRESS_PAIR_MS } from '../touch/secondPress'
import { afterTransition } from './afterTransition'

/** No press has brought what the app opens with, so a finger on it is meant for it from the start. */
let isOpening = true

/** Whether what is shown has been there long enough for a press to be meant for it. */
export function useHasArrived(isShown: boolean): boolean {
  const [isThere, setThere] = useState(isShown && isOpening)
  useEffect(() => {
    isOpening = false
    if (!isShown) return
    let stopWaiting: (() => void) | undefined
    const timer = setTimeout(() => {
      stopWaiting = afterTransition(() => setThere(true))
    }, PRESS_PAIR_MS)
    return () => {
      clearTimeout(timer)
      stopWaiting?.()
      setThere(false)
    }
  }, [isShown])
  return isThere
}

/** A finger that presses twice must not act on the screen that its first press has brought. */
export function ArrivingScreen({ children }: { children: ReactNode }) {
  const isThere = useHasArrived(useIsFocused())
  return (
    <View style={styles.all} pointerEvents={isThere ? 'auto' : 'none'}>
      {children}
    </View>
  )
}

const styles = StyleSheet.create({ all: { flex: 1 } })
