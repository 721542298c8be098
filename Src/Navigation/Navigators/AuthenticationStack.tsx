import { useEffect } from 'react'
import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import type { RouteName } from '@/Core/Navigation/routes'
import { Store } from '@/Core/Store/store'
import type { UserState } from '@/Core/Store/userSlice'
import { LoginScreen } from '@/Presentation/Screens/AuthOnboardingStack/Login/LoginScreen'
import { AuthOnboardingScreen } from '@/Presentation/Screens/AuthOnboardingStack/Onboarding/AuthOnboardingScreen'
import { RegisterScreen } from '@/Presentation/Screens/AuthOnboardingStack/Register/RegisterScreen'
import { VerifyOtpScreen } from '@/Presentation/Screens/AuthOnboardingStack/VerifyOtp/VerifyOtpScreen'
import { readCodeStep } from '@/Services/Auth/keptCodeStep'
import { lazyScreen } from './lazyScreen'
import { createStack } from './stack'

const Stack = createStack()
const profileSetupScreen = lazyScreen(
  () => import('@/Presentation/Screens/AuthOnboardingStack/ProfileSetup/ProfileSetupScreen'),
  'ProfileSetupScreen',
)
const forgotPasswordScreen = lazyScreen(
  () => import('@/Presentation/Screens/AuthOnboardingStack/ForgotPassword/ForgotPasswordScreen'),
  'ForgotPasswordScreen',
)
const forgotPasswordOtpVerifyScreen = lazyScreen(
  () =>
    import(
      '@/Presentation/Screens/AuthOnboardingStack/ForgotPassword/ForgotPasswordOtpVerifyScreen'
    ),
  'ForgotPasswordOtpVerifyScreen',
)
const followInterestScreen = lazyScreen(
  () => import('@/Presentation/Screens/AuthOnboardingStack/FollowInterest/FollowInterestScreen'),
  'FollowInterestScreen',
)
const deviceApprovalWaitScreen = lazyScreen(
  () =>
    import('@/Presentation/Screens/AuthOnboardingStack/DeviceApproval/DeviceApprovalWaitScreen'),
  'DeviceApprovalWaitScreen',
)

function firstAuthRoute({
  isLogin,
  isProfileComplete,
  isFirstTime,
}: Pick<UserState, 'isLogin' | 'isProfileComplete' | 'isFirstTime'>): RouteName {
  if (isLogin && !isProfileComplete) return 'ProfileSetupScreen'
  return isFirstTime ? 'AuthOnboardingScreen' : 'LoginScreen'
}

/** Reopens the code screen if the phone killed the app while the person was looking up the code. */
function useReopenCodeScreen(canReopen: boolean) {
  useEffect(() => {
    const savedStep = canReopen ? readCodeStep() : undefined
    if (!savedStep) return
    const { screen, ...params } = savedStep
    // Wait for the next frame: the parent navigators mount in the same render.
    const frame = requestAnimationFrame(() => {
      if (appNavigationRef.isReady())
        appNavigationRef.navigate('AuthStacks', { screen, params, initial: false } as never)
    })
    return () => cancelAnimationFrame(frame)
  }, [canReopen])
}

export function AuthenticationStack() {
  // No subscription needed: the root navigator remounts this stack after each sign-in and sign-out.
  const initialRoute = firstAuthRoute(Store.getState().user)
  useReopenCodeScreen(initialRoute !== 'ProfileSetupScreen')
  return (
    <Stack.Navigator initialRouteName={initialRoute}>
      <Stack.Screen name="AuthOnboardingScreen" getComponent={() => AuthOnboardingScreen} />
      <Stack.Screen name="LoginScreen" getComponent={() => LoginScreen} />
      <Stack.Screen name="DeviceApprovalWaitScreen" getComponent={deviceApprovalWaitScreen} />
      <Stack.Screen name="ForgotPasswordScreen" getComponent={forgotPasswordScreen} />
      <Stack.Screen name="RegisterScreen" getComponent={() => RegisterScreen} />
      <Stack.Screen
        name="ForgotPasswordOtpVerifyScreen"
        getComponent={forgotPasswordOtpVerifyScreen}
      />
      <Stack.Screen name="VerifyOtpScreen" getComponent={() => VerifyOtpScreen} />
      <Stack.Screen name="FollowInterestScreen" getComponent={followInterestScreen} />
      <Stack.Screen name="ProfileSetupScreen" getComponent={profileSetupScreen} />
    </Stack.Navigator>
  )
}
