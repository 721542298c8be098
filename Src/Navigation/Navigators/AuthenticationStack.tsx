import type { RouteName } from '@/Core/Navigation/routes'
import { Store } from '@/Core/Store/store'
import type { UserState } from '@/Core/Store/userSlice'
import { DeviceApprovalWaitScreen } from '@/Presentation/Screens/AuthOnboardingStack/DeviceApproval/DeviceApprovalWaitScreen'
import { FollowInterestScreen } from '@/Presentation/Screens/AuthOnboardingStack/FollowInterest/FollowInterestScreen'
import { ForgotPasswordOtpVerifyScreen } from '@/Presentation/Screens/AuthOnboardingStack/ForgotPassword/ForgotPasswordOtpVerifyScreen'
import { ForgotPasswordScreen } from '@/Presentation/Screens/AuthOnboardingStack/ForgotPassword/ForgotPasswordScreen'
import { LoginScreen } from '@/Presentation/Screens/AuthOnboardingStack/Login/LoginScreen'
import { AuthOnboardingScreen } from '@/Presentation/Screens/AuthOnboardingStack/Onboarding/AuthOnboardingScreen'
import { ProfileSetupScreen } from '@/Presentation/Screens/AuthOnboardingStack/ProfileSetup/ProfileSetupScreen'
import { RegisterScreen } from '@/Presentation/Screens/AuthOnboardingStack/Register/RegisterScreen'
import { VerifyOtpScreen } from '@/Presentation/Screens/AuthOnboardingStack/VerifyOtp/VerifyOtpScreen'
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
      <Stack.Screen name="AuthOnboardingScreen" getComponent={() => AuthOnboardingScreen} />
      <Stack.Screen name="LoginScreen" getComponent={() => LoginScreen} />
      <Stack.Screen name="DeviceApprovalWaitScreen" getComponent={() => DeviceApprovalWaitScreen} />
      <Stack.Screen name="ForgotPasswordScreen" getComponent={() => ForgotPasswordScreen} />
      <Stack.Screen name="RegisterScreen" getComponent={() => RegisterScreen} />
      <Stack.Screen
        name="ForgotPasswordOtpVerifyScreen"
        getComponent={() => ForgotPasswordOtpVerifyScreen}
      />
      <Stack.Screen name="VerifyOtpScreen" getComponent={() => VerifyOtpScreen} />
      <Stack.Screen name="FollowInterestScreen" getComponent={() => FollowInterestScreen} />
      <Stack.Screen name="ProfileSetupScreen" getComponent={() => ProfileSetupScreen} />
    </Stack.Navigator>
  )
}
