import { registerRootComponent } from 'expo'
import type { ComponentType } from 'react'
import { AppRegistry } from 'react-native'

/**
 * What is drawn when the system gives the app a screen. `prepare` runs right before that: a request
 * that begins together with the first drawing only goes out after it, on a cheap phone a second later.
 */
export function registerApp(App: ComponentType, prepare: () => void): void {
  AppRegistry.setComponentProviderInstrumentationHook((provide) => {
    prepare()
    return provide()
  })
  registerRootComponent(App)
}
