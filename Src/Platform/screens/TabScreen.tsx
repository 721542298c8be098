import { StyleSheet, View } from 'react-native'
import { Screen, ScreenContainer } from 'react-native-screens'
import type { TabScreenComponents } from './TabScreen.types'

const ACTIVE = 2
const INACTIVE = 0

export const TabScreens: TabScreenComponents['TabScreens'] = ({ children }) => (
  <ScreenContainer style={styles.screens}>{children}</ScreenContainer>
)

export const TabScreen: TabScreenComponents['TabScreen'] = ({ isInFront, colour, children }) => (
  <Screen activityState={isInFront ? ACTIVE : INACTIVE} style={StyleSheet.absoluteFill}>
    <View collapsable={false} style={[styles.screen, { backgroundColor: colour }]}>
      {children}
    </View>
  </Screen>
)

const styles = StyleSheet.create({
  screens: { flex: 1, overflow: 'hidden' },
  screen: { flex: 1 },
})
