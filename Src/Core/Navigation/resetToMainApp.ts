import { CommonActions } from '@react-navigation/native'
import { appNavigationRef } from './appNavigationRef'
import type { RouteName } from './routes'

const TIMEOUT_MS = 3000

interface Route {
  name: RouteName
  params?: object
}

function tryReset(topRoutes: Route[]): boolean {
  if (!appNavigationRef.isReady()) return false
  const state = appNavigationRef.getRootState()
  if (!state?.routeNames.includes('MainApp')) return false
  // Reuse the open `MainApp` route with its key: a new route would mount the main app again.
  const mainRoute = state.routes.find(({ name }) => name === 'MainApp') ?? { name: 'MainApp' }
  const routes: { name: string; params?: object }[] = [mainRoute, ...topRoutes]
  appNavigationRef.dispatch(CommonActions.reset({ index: routes.length - 1, routes }))
  return true
}

/**
 * Resets the navigation to the main app with the given screens on top, the last one in front. Waits
 * a few seconds for `MainApp` to exist, as signing in first has to replace all routes.
 */
export function resetToMainApp(...optionalRoutes: (Route | undefined)[]): void {
  const topRoutes = optionalRoutes.filter((route) => route !== undefined)
  const deadline = Date.now() + TIMEOUT_MS
  const attempt = () => {
    if (!tryReset(topRoutes) && Date.now() < deadline) requestAnimationFrame(attempt)
  }
  attempt()
}
