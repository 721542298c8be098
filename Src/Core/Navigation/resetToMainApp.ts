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
  // The new route set opens on the main app by itself: it keeps its key, or it would start twice.
  const main = shown.routes.find(({ name }) => name === 'MainApp') ?? { name: 'MainApp' }
  const routes: { name: string; params?: object }[] = [main, ...over]
  appNavigationRef.dispatch(CommonActions.reset({ index: routes.length - 1, routes }))
  return true
}

/**
 * Starts the main app afresh, with the given screens over it, the last one in front. Signing in
 * replaces the whole route set, so the reset waits until the new one is there.
 */
export function resetToMainApp(...given: (Place | undefined)[]): void {
  const over = given.filter((place) => place !== undefined)
  const giveUpAt = Date.now() + PATIENCE_MS
  const attempt = () => {
    if (!tryReset(over) && Date.now() < giveUpAt) requestAnimationFrame(attempt)
  }
  attempt()
}
