import { useIsFocused } from '@react-navigation/native'
import { type ReactNode, useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { CoveredContext } from '../lists/rowsInPlace'
import { PRESS_PAIR_MS } from '../touch/secondPress'
import { afterTransition } from './afterTransition'

/** No press has brought what the app opens with, so a finger on it is meant for it from the start. */
let isOpening = true

/** It is there once it has been shown long enough for a press to be meant for it. */
type Arrival = 'coming' | 'there' | 'away'

export function useArrival(isShown: boolean): Arrival {
  const [arrival, setArrival] = useState<Arrival>(isShown && isOpening ? 'there' : 'coming')
  useEffect(() => {
    isOpening = false
    if (!isShown) return
    let stopWaiting: (() => void) | undefined
    const timer = setTimeout(() => {
      stopWaiting = afterTransition(() => setArrival('there'))
    }, PRESS_PAIR_MS)
    return () => {
      clearTimeout(timer)
      stopWaiting?.()
      setArrival((before) => (before === 'there' ? 'away' : before))
    }
  }, [isShown])
  return arrival
}

/** A finger that presses twice must not act on the screen that its first press has brought. */
export function ArrivingScreen({ children }: { children: ReactNode }) {
  const arrival = useArrival(useIsFocused())
  return (
    <CoveredContext value={arrival === 'away'}>
      <View style={styles.all} pointerEvents={arrival === 'there' ? 'auto' : 'none'}>
        {children}
      </View>
    </CoveredContext>
  )
}

const styles = StyleSheet.create({ all: { flex: 1 } })
