import { useIsFocused } from '@react-navigation/native'
import { type ReactNode, useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { CoveredContext } from '../lists/rowsInPlace'
import { DOUBLE_TAP_MS } from '../touch/secondPress'
import { afterTransition } from './afterTransition'

/** The app is starting. Its first screen takes presses at once, as no press has opened it. */
let isAppStarting = true

/**
 * Only `there` takes presses. `coming`: not shown yet, or only just opened. `away`: left or
 * covered, or only just returned to.
 */
type VisibilityPhase = 'coming' | 'there' | 'away'

/** Turns to `there` a moment after the screen is shown, so that a double tap does not press it. */
export function useVisibilityPhase(isShown: boolean): VisibilityPhase {
  const [phase, setPhase] = useState<VisibilityPhase>(isShown && isAppStarting ? 'there' : 'coming')
  useEffect(() => {
    isAppStarting = false
    if (!isShown) return
    let cancelWait: (() => void) | undefined
    const timer = setTimeout(() => {
      cancelWait = afterTransition(() => setPhase('there'))
    }, DOUBLE_TAP_MS)
    return () => {
      clearTimeout(timer)
      cancelWait?.()
      setPhase((previous) => (previous === 'there' ? 'away' : previous))
    }
  }, [isShown])
  return phase
}

/** Ignores presses on a screen that has just appeared: they may be the second of a double tap. */
export function ArrivingScreen({ children }: { children: ReactNode }) {
  const phase = useVisibilityPhase(useIsFocused())
  return (
    <CoveredContext value={phase === 'away'}>
      <View style={styles.all} pointerEvents={phase === 'there' ? 'auto' : 'none'}>
        {children}
      </View>
    </CoveredContext>
  )
}

const styles = StyleSheet.create({ all: { flex: 1 } })
