import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'

/** In a browser gestures need no root view, so the app starts without the code for gestures. */
export function GestureRoot({ children }: { children: ReactNode }) {
  return <View style={styles.root}>{children}</View>
}

const styles = StyleSheet.create({ root: { flex: 1 } })
