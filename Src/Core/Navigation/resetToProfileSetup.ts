import { CommonActions } from '@react-navigation/native'
import { appNavigationRef } from './appNavigationRef'
import type { ProfileSetupParams } from './routes'

/** Opens the profile form as the only screen, with what is known of the person already. */
export function resetToProfileSetup(params: ProfileSetupParams): void {
  // Signing in replaces the navigators with the next drawing.
  requestAnimationFrame(() => {
    if (!appNavigationRef.isReady()) return
    const routes = [{ name: 'ProfileSetupScreen', params }]
    appNavigationRef.dispatch(
      CommonActions.reset({ index: 0, routes: [{ name: 'AuthStacks', state: { routes } }] }),
    )
  })
}
