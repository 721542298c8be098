import type { RouteParams } from '@/Core/Navigation/routes'
import { createStackNavigator } from '@/Platform/screens/stackNavigator'

/** Screens are named with `getComponent`, so that the code of each one runs on its first visit. */
export const createStack = () => createStackNavigator<RouteParams>()
