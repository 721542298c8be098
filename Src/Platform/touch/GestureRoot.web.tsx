import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'

/** Gestures need no root here, and the app starts without their code. */
export function GestureRoot({ children }: { children: ReactNode }) {
  return <View style={styles.root}>{children}</View>
}

const styles = StyleSheet.create({ root: { flex: 1 } })
