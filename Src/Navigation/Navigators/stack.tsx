import type { RouteParams, WithActor } from '@/Core/Navigation/routes'
import { createStackNavigator } from '@/Platform/screens/stackNavigator'
import { setScreenWrapper } from '@/Platform/screens/useStack'
import { withActor } from '@/Presentation/Profile/withActor'

setScreenWrapper((params, screen) => withActor((params as WithActor | undefined)?.actsAs, screen))

/** Pass screens as `getComponent`: with `component`, the code of all would run at once. */
export const createStack = () => createStackNavigator<RouteParams>()
