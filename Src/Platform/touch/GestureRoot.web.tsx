import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { tellPress } from './presses'

/** Gestures need no root here, and the app starts without their code. */
export function GestureRoot({ children }: { children: ReactNode }) {
  return (
    <View onPointerDown={tellPress} style={styles.root}>
      {children}
    </View>
  )
}

const styles = StyleSheet.create({ root: { flex: 1 } })
