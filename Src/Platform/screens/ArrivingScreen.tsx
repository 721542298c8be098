import { useIsFocused } from '@react-navigation/native'
import { type ReactNode, useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { CoveredContext } from '../lists/rowsInPlace'
import { PRESS_PAIR_MS } from '../touch/secondPress'
import { afterTransition } from './afterTransition'

/** The app is starting. Its first screen takes presses at once, as no press has opened it. */
let isOpening = true

/**
 * Only `there` takes presses. `coming`: not shown yet, or only just opened. `away`: left or
 * covered, or only just returned to.
 */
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

/** Ignores presses on a screen that has just appeared: they may be the second of a double tap. */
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
