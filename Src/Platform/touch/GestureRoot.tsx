import type { ReactNode } from 'react'
import { StyleSheet } from 'react-native'
import { GestureHandlerRootView } from 'react-native-gesture-handler'
import { tellPress } from './presses'

/** Each system window needs its own. */
export function GestureRoot({ children }: { children: ReactNode }) {
  return (
    <GestureHandlerRootView onTouchStart={tellPress} style={styles.root}>
      {children}
    </GestureHandlerRootView>
  )
}

const styles = StyleSheet.create({ root: { flex: 1 } })
