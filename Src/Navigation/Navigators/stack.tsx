import type { OnSide, RouteParams } from '@/Core/Navigation/routes'
import { createStackNavigator } from '@/Platform/screens/stackNavigator'
import { drawAround } from '@/Platform/screens/useStack'
import { onSide } from '@/Presentation/Profile/AsSide'

drawAround((params, screen) => onSide((params as OnSide | undefined)?.actsAs, screen))

/** Screens are named with `getComponent`, so that the code of each one runs on its first visit. */
export const createStack = () => createStackNavigator<RouteParams>()
