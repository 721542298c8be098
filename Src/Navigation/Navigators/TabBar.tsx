import type { BottomTabBarProps } from '@react-navigation/bottom-tabs'
import { CommonActions } from '@react-navigation/native'
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useVisibilityPhase } from '@/Platform/screens/ArrivingScreen'

const BAR_HEIGHT = 50

type TabBarProps = Pick<BottomTabBarProps, 'state' | 'descriptors' | 'navigation'>

export function TabBar({ state, descriptors, navigation }: TabBarProps) {
  const { bottom } = useSafeAreaInsets()
  const focusedKey = state.routes[state.index]?.key ?? ''
  const barStyle = descriptors[focusedKey]?.options.tabBarStyle as StyleProp<ViewStyle>
  // The bar may reappear under a finger that is double-tapping a button there: ignore that press.
  const takesPresses =
    useVisibilityPhase(StyleSheet.flatten(barStyle)?.display !== 'none') === 'there'
  return (
    <View
      role="tablist"
      pointerEvents={takesPresses ? 'auto' : 'none'}
      style={[styles.bar, { height: BAR_HEIGHT + bottom, paddingBottom: bottom }, barStyle]}
    >
      {state.routes.map((route) => {
        const focused = route.key === focusedKey
        const { tabBarIcon, tabBarAccessibilityLabel } = descriptors[route.key]?.options ?? {}
        const openTab = () => {
          const press = navigation.emit({
            type: 'tabPress',
            target: route.key,
            canPreventDefault: true,
          })
          if (focused || press.defaultPrevented) return
          navigation.dispatch({
            ...CommonActions.navigate(route.name, route.params),
            target: state.key,
          })
        }
        return (
          <Pressable
            key={route.key}
            role="tab"
            aria-selected={focused}
            aria-label={tabBarAccessibilityLabel}
            onPress={openTab}
            style={styles.tab}
          >
            {tabBarIcon?.({ focused, color: '', size: 24 })}
          </Pressable>
        )
      })}
    </View>
  )
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row' },
  tab: { flex: 1, alignItems: 'center', justifyContent: 'center' },
})
