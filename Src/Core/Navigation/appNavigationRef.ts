import { createNavigationContainerRef } from '@react-navigation/native'
import type { RouteParams } from './routes'

/**
 * The navigation container, for code outside any screen. Check `isReady()` before navigating: it
 * may not be mounted yet.
 */
export const appNavigationRef = createNavigationContainerRef<RouteParams>()
