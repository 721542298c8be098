import type { BottomTabBarProps } from '@react-navigation/bottom-tabs'
import { CommonActions } from '@react-navigation/native'
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'

const HEIGHT = 50

/**
 * Shows the icon of each tab. The navigator's own bar also does labels, sidebars and animations that
 * this app has not, and took a fifth of the work until the tabs could be seen.
 */
export function TabBar({ state, descriptors, navigation, insets }: BottomTabBarProps) {
  const focusedKey = state.routes[state.index]?.key ?? ''
  return (
    <View
      role="tablist"
      style={[
        styles.bar,
        { height: HEIGHT + insets.bottom, paddingBottom: insets.bottom },
        descriptors[focusedKey]?.options.tabBarStyle as StyleProp<ViewStyle>,
      ]}
    >
      {state.routes.map((route) => {
        const focused = route.key === focusedKey
        const { tabBarIcon, tabBarAccessibilityLabel } = descriptors[route.key]?.options ?? {}
        const open = () => {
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
            onPress={open}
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
