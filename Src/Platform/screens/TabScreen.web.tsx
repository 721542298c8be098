import { StyleSheet, View } from 'react-native'
import type { TabScreenKind } from './TabScreen.types'

export const TabScreens: TabScreenKind['TabScreens'] = ({ children }) => (
  <View style={styles.screens}>{children}</View>
)

/** Below the one in front: a browser forgets where a list without a size was scrolled to. */
export const TabScreen: TabScreenKind['TabScreen'] = ({ isInFront, colour, children }) => (
  <View
    aria-hidden={!isInFront}
    style={[StyleSheet.absoluteFill, { backgroundColor: colour }, !isInFront && styles.away]}
  >
    {children}
  </View>
)

const styles = StyleSheet.create({
  screens: { flex: 1, overflow: 'hidden' },
  away: { zIndex: -1, pointerEvents: 'none' },
})
