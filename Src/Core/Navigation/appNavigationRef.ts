import { createNavigationContainerRef } from '@react-navigation/native'
import type { RouteParams } from './routes'

/**
 * The mounted navigation container, for code outside any screen. Its `current` is empty until the
 * container is there, so callers check before they navigate.
 */
export const appNavigationRef = createNavigationContainerRef<RouteParams>()
