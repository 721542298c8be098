import { CommonActions } from '@react-navigation/native'
import { appNavigationRef } from './appNavigationRef'
import type { RouteName } from './routes'

const PATIENCE_MS = 3000

interface Place {
  name: RouteName
  params?: object
}

function tryReset(over: Place[]): boolean {
  if (!appNavigationRef.isReady()) return false
  const shown = appNavigationRef.getRootState()
  if (!shown?.routeNames.includes('MainApp')) return false
  // Reuse the open `MainApp` route with its key: a new route would mount the main app again.
  const main = shown.routes.find(({ name }) => name === 'MainApp') ?? { name: 'MainApp' }
  const routes: { name: string; params?: object }[] = [main, ...over]
  appNavigationRef.dispatch(CommonActions.reset({ index: routes.length - 1, routes }))
  return true
}

/**
 * Resets the navigation to the main app with the given screens on top, the last one in front. Waits
 * a few seconds for `MainApp` to exist, as signing in first has to replace all routes.
 */
export function resetToMainApp(...given: (Place | undefined)[]): void {
  const over = given.filter((place) => place !== undefined)
  const giveUpAt = Date.now() + PATIENCE_MS
  const attempt = () => {
    if (!tryReset(over) && Date.now() < giveUpAt) requestAnimationFrame(attempt)
  }
  attempt()
}
