import { createNativeStackNavigator } from '@react-navigation/native-stack'
import type { RouteParams } from '@/Core/Navigation/routes'

/** Screens are named with `getComponent`, so that the code of each one runs on its first visit. */
export const createStack = () => createNativeStackNavigator<RouteParams>()

export const withoutHeader = { headerShown: false } as const
