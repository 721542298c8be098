import { NavigationBar } from 'expo-navigation-bar'
import { StatusBar as SystemBar } from 'react-native'
import type { StatusBarProps } from './StatusBar.types'

export function StatusBar({ icons, buttons = icons }: StatusBarProps) {
  return (
    <>
      <SystemBar barStyle={icons === 'light' ? 'light-content' : 'dark-content'} />
      {/* Also sets a matching background behind Android's navigation buttons. */}
      <NavigationBar style={buttons} />
    </>
  )
}
