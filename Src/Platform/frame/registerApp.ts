import { registerRootComponent } from 'expo'
import type { ComponentType } from 'react'
import { AppRegistry } from 'react-native'

/**
 * Registers the app's root component. `prepare` runs right before the first render, to send
 * requests: those made during that render are only sent after it, on a cheap phone a second later.
 */
export function registerApp(App: ComponentType, prepare: () => void): void {
  AppRegistry.setComponentProviderInstrumentationHook((provide) => {
    prepare()
    return provide()
  })
  registerRootComponent(App)
}
