import { CommonActions } from '@react-navigation/native'
import { appNavigationRef } from './appNavigationRef'
import type { ProfileSetupParams } from './routes'

/** Opens the profile form as the only screen, prefilled with `params`. */
export function resetToProfileSetup(params: ProfileSetupParams): void {
  // Wait for the next render, in which signing in replaces the navigators.
  requestAnimationFrame(() => {
    if (!appNavigationRef.isReady()) return
    const routes = [{ name: 'ProfileSetupScreen', params }]
    appNavigationRef.dispatch(
      CommonActions.reset({ index: 0, routes: [{ name: 'AuthStacks', state: { routes } }] }),
    )
  })
}
