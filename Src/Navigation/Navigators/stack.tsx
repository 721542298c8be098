import type { ComponentProps, ReactElement } from 'react'
import type { RouteParams } from '@/Core/Navigation/routes'
import { screenMoves } from '@/Platform/frame/afterTransition'
import { createStackNavigator } from '@/Platform/frame/stackNavigator'
import { ArrivingScreen } from './ArrivingScreen'

const movement = {
  transitionStart: () => screenMoves(true),
  transitionEnd: () => screenMoves(false),
}

const frame = ({ children }: { children: ReactElement }) => (
  <ArrivingScreen>{children}</ArrivingScreen>
)

/** Screens are named with `getComponent`, so that the code of each one runs on its first visit. */
export function createStack() {
  const Stack = createStackNavigator<RouteParams>()
  // biome-ignore lint/correctness/noComponentHookFactories: each navigator is made once, with its module
  const Navigator = (props: ComponentProps<typeof Stack.Navigator>) => (
    <Stack.Navigator screenListeners={movement} screenLayout={frame} {...props} />
  )
  return { ...Stack, Navigator }
}

export const withoutHeader = { headerShown: false } as const
