import type { RouteName } from '@/Core/Navigation/routes'
import { Store } from '@/Core/Store/store'
import type { UserState } from '@/Core/Store/userSlice'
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
      <Stack.Screen
        name="ForgotPasswordScreen"
        getComponent={() =>
          require('@/Presentation/Screens/AuthOnboardingStack/ForgotPassword/ForgotPasswordScreen')
            .ForgotPasswordScreen
        }
      />
      <Stack.Screen
        name="RegisterScreen"
        getComponent={() =>
          require('@/Presentation/Screens/AuthOnboardingStack/Register/RegisterScreen')
            .RegisterScreen
        }
      />
      <Stack.Screen
        name="ForgotPasswordOtpVerifyScreen"
        getComponent={() =>
          require('@/Presentation/Screens/AuthOnboardingStack/ForgotPassword/ForgotPasswordOtpVerifyScreen')
            .ForgotPasswordOtpVerifyScreen
        }
      />
      <Stack.Screen
        name="VerifyOtpScreen"
        getComponent={() =>
          require('@/Presentation/Screens/AuthOnboardingStack/VerifyOtp/VerifyOtpScreen')
            .VerifyOtpScreen
        }
      />
      <Stack.Screen
        name="FollowInterestScreen"
        getComponent={() =>
          require('@/Presentation/Screens/AuthOnboardingStack/FollowInterest/FollowInterestScreen')
            .FollowInterestScreen
        }
      />
      <Stack.Screen
        name="ProfileSetupScreen"
        getComponent={() =>
          require('@/Presentation/Screens/AuthOnboardingStack/ProfileSetup/ProfileSetupScreen')
            .ProfileSetupScreen
        }
      />
    </Stack.Navigator>
  )
}
