import { useFocusEffect, useNavigation } from '@react-navigation/native'
import { useCallback, useSyncExternalStore } from 'react'
import type { ViewStyle } from 'react-native'
import { createListeners } from '@/Platform/listeners'
import { useDravikTheme } from '@/Presentation/Theme/theme'

/** How many focused screens hide the tab bar: up to two while one screen replaces another. */
let hiding = 0
const listeners = createListeners()

function changeHiding(by: number) {
  hiding += by
  listeners.notify()
}

/** The style of the tab bar: hidden or not, in the colours of the current theme. */
export function useTabBarStyle(): ViewStyle {
  const palette = useDravikTheme()
  const isHidden = useSyncExternalStore(listeners.add, () => hiding > 0)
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
      let above = navigation.getParent()
      while (above && above.getState()?.type !== 'tab') above = above.getParent()
      if (!above) return
      changeHiding(1)
      return () => changeHiding(-1)
    }, [navigation]),
  )
}
