import { useFocusEffect, useNavigation } from '@react-navigation/native'
import { useCallback } from 'react'
import type { ViewStyle } from 'react-native'
import type { ThemePalette } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'

/** One key for each navigator whose focused screen wants the tab bar away. */
const hiding = new Set<string>()

export function getVisibleTabBarStyle(palette: ThemePalette): ViewStyle {
  return {
    display: 'flex',
    backgroundColor: palette.base_100,
    borderTopWidth: 0,
    borderTopColor: 'transparent',
    elevation: 0,
    shadowOpacity: 0,
  }
}

/** Hides the tab bar above the screen that calls it for as long as that screen has the focus. */
export function useHideTabBarOnFocus(): void {
  const navigation = useNavigation()
  const palette = useDravikTheme()

  useFocusEffect(
    useCallback(() => {
      let tabs = navigation.getParent()
      while (tabs && tabs.getState()?.type !== 'tab') tabs = tabs.getParent()
      if (!tabs) return
      const key = navigation.getState()?.key ?? String(Date.now())
      hiding.add(key)
      tabs.setOptions({ tabBarStyle: { display: 'none' } })
      return () => {
        hiding.delete(key)
        // The screen that takes over may hide the bar as well: showing it in between would flash.
        setTimeout(() => {
          if (hiding.size === 0) tabs.setOptions({ tabBarStyle: getVisibleTabBarStyle(palette) })
        }, 0)
      }
    }, [navigation, palette]),
  )
}
