import type { OnSide, RouteParams } from '@/Core/Navigation/routes'
import { createStackNavigator } from '@/Platform/screens/stackNavigator'
import { drawAround } from '@/Platform/screens/useStack'
import { AsSide } from '@/Presentation/Profile/AsSide'

drawAround((params, screen) => {
  const side = (params as OnSide | undefined)?.actsAs
  return side === undefined ? screen : <AsSide side={side}>{screen}</AsSide>
})

/** Screens are named with `getComponent`, so that the code of each one runs on its first visit. */
export const createStack = () => createStackNavigator<RouteParams>()
