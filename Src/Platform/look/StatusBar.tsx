import { NavigationBar } from 'expo-navigation-bar'
import { StatusBar as SystemBar } from 'react-native'
import type { StatusBarProps } from './StatusBar.types'

export function StatusBar({ icons, buttons = icons }: StatusBarProps) {
  return (
    <>
      <SystemBar barStyle={icons === 'light' ? 'light-content' : 'dark-content'} />
      {/* The ground behind the phone's three buttons goes with them. */}
      <NavigationBar style={buttons} />
    </>
  )
}
