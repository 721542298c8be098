import { useFocusEffect, useNavigation } from '@react-navigation/native'
import { useCallback, useSyncExternalStore } from 'react'
import type { ViewStyle } from 'react-native'
import { createListeners } from '@/Platform/listeners'
import { useDravikTheme } from '@/Presentation/Theme/theme'

/** How many focused screens hide the tab bar: up to two while one screen replaces another. */
let hidingScreenCount = 0
const listeners = createListeners()

function changeHidingScreenCount(delta: number) {
  hidingScreenCount += delta
  listeners.notify()
}

/** The style of the tab bar: hidden or not, in the colours of the current theme. */
export function useTabBarStyle(): ViewStyle {
  const palette = useDravikTheme()
  const isHidden = useSyncExternalStore(listeners.add, () => hidingScreenCount > 0)
  if (isHidden) return { display: 'none' }
  return {
    display: 'flex',
    backgroundColor: palette.base_100,
    borderTopWidth: 0,
    borderTopColor: 'transparent',
    elevation: 0,
    shadowOpacity: 0,
  }
}

export function useHideTabBarOnFocus(): void {
  const navigation = useNavigation()

  useFocusEffect(
    useCallback(() => {
      let ancestor = navigation.getParent()
      while (ancestor && ancestor.getState()?.type !== 'tab') ancestor = ancestor.getParent()
      if (!ancestor) return
      changeHidingScreenCount(1)
      return () => changeHidingScreenCount(-1)
    }, [navigation]),
  )
}
