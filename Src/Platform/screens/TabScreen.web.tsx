import { StyleSheet, View } from 'react-native'
import type { TabScreenComponents } from './TabScreen.types'

export const TabScreens: TabScreenComponents['TabScreens'] = ({ children }) => (
  <View style={styles.screens}>{children}</View>
)

/**
 * Hides inactive tabs behind the active one: with `display: none` the browser would lose the scroll
 * positions of their lists.
 */
export const TabScreen: TabScreenComponents['TabScreen'] = ({ isInFront, colour, children }) => (
  <View
    aria-hidden={!isInFront}
    style={[StyleSheet.absoluteFill, { backgroundColor: colour }, !isInFront && styles.inactive]}
  >
    {children}
  </View>
)

const styles = StyleSheet.create({
  screens: { flex: 1, overflow: 'hidden' },
  inactive: { zIndex: -1, pointerEvents: 'none' },
})
