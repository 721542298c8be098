import type { OnSide, RouteParams } from '@/Core/Navigation/routes'
import { createStackNavigator } from '@/Platform/screens/stackNavigator'
import { drawAround } from '@/Platform/screens/useStack'
import { onSide } from '@/Presentation/Profile/AsSide'

drawAround((params, screen) => onSide((params as OnSide | undefined)?.actsAs, screen))

/** Pass screens as `getComponent`: with `component`, the code of all would run at once. */
export const createStack = () => createStackNavigator<RouteParams>()
