import * as SplashScreen from 'expo-splash-screen'
import { BackHandler, AppState as System } from 'react-native'
import type { AppState, AppStates } from './appState.types'

export type { AppState } from './appState.types'

// Without this the splash screen goes at the first render, even if that is still empty.
void SplashScreen.preventAutoHideAsync().catch(() => {})

function toAppState(state: string): AppState {
  return state === 'background' || state === 'inactive' ? state : 'active'
}

export const appState: AppStates['appState'] = () => toAppState(System.currentState)

export const onAppState: AppStates['onAppState'] = (listener) => {
  const subscription = System.addEventListener('change', (state) => listener(toAppState(state)))
  return () => subscription.remove()
}

export const leaveApp: AppStates['leaveApp'] = () => BackHandler.exitApp()

export const onUncaughtError: AppStates['onUncaughtError'] = (log) => {
  const previousHandler = ErrorUtils.getGlobalHandler()
  ErrorUtils.setGlobalHandler((error, fatal) => {
    log(error, fatal ?? false)
    previousHandler?.(error, fatal)
  })
}

let isSplashHidden = false

export const hideSplash: AppStates['hideSplash'] = () => {
  // Runs only once: up to Android 11 each call of `setOptions` adds another splash screen above
  // the app, and one of two would stay.
  if (isSplashHidden) return
  isSplashHidden = true
  SplashScreen.setOptions({ fade: true, duration: 200 })
  SplashScreen.hideAsync().catch(() => {})
}
