import type { RouteName } from '@/Core/Navigation/routes'
import { Store } from '@/Core/Store/store'
import type { UserState } from '@/Core/Store/userSlice'
import { PlaceholderScreen } from '../PlaceholderScreen'
import { createStack, withoutHeader } from './stack'

const Stack = createStack()

export function firstAuthRoute({
  isLogin,
  isProfileComplete,
  isFirstTime,
}: Pick<UserState, 'isLogin' | 'isProfileComplete' | 'isFirstTime'>): RouteName {
  if (isLogin && !isProfileComplete) return 'ProfileSetupScreen'
  return isFirstTime ? 'AuthOnboardingScreen' : 'LoginScreen'
}

export function AuthenticationStack() {
  // Read once: the root navigator builds this stack anew whenever the person signs in or out.
  const initialRoute = firstAuthRoute(Store.getState().user)
  return (
    <Stack.Navigator initialRouteName={initialRoute} screenOptions={withoutHeader}>
      <Stack.Screen
        name="AuthOnboardingScreen"
        getComponent={() =>
          require('@/Presentation/Screens/AuthOnboardingStack/Onboarding/AuthOnboardingScreen')
            .AuthOnboardingScreen
        }
      />
      <Stack.Screen
        name="LoginScreen"
        getComponent={() =>
          require('@/Presentation/Screens/AuthOnboardingStack/Login/LoginScreen').LoginScreen
        }
      />
      <Stack.Screen
        name="DeviceApprovalWaitScreen"
        getComponent={() =>
          require('@/Presentation/Screens/AuthOnboardingStack/DeviceApproval/DeviceApprovalWaitScreen')
            .DeviceApprovalWaitScreen
        }
      />
      <Stack.Screen name="ForgotPasswordScreen" getComponent={() => PlaceholderScreen} />
      <Stack.Screen name="RegisterScreen" getComponent={() => PlaceholderScreen} />
      <Stack.Screen name="ForgotPasswordOtpVerifyScreen" getComponent={() => PlaceholderScreen} />
      <Stack.Screen name="VerifyOtpScreen" getComponent={() => PlaceholderScreen} />
      <Stack.Screen name="FollowInterestScreen" getComponent={() => PlaceholderScreen} />
      <Stack.Screen name="ProfileSetupScreen" getComponent={() => PlaceholderScreen} />
    </Stack.Navigator>
  )
}
