import { BaseNavigationContainer, DefaultTheme, type Theme } from '@react-navigation/native'
import { useEffect, useLayoutEffect } from 'react'
import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { afterFirstContent } from '@/Core/Session/startUp'
import { useTypedSelector } from '@/Core/Store/store'
import { showToast } from '@/Platform/dialogs/toast'
import { hideSplash, leaveApp } from '@/Platform/frame/appState'
import { onBack } from '@/Platform/touch/back'
import { AppLockGate } from '@/Presentation/AppLock/AppLockGate'
import type { ThemePalette } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { translator } from '@/Presentation/Translations/translator'
import { useAppLocked } from '@/Services/AppLock/appLock'
import { flushPendingDeepLink, watchLinksAndPushes } from './Arrivals/arrivals'
import { RootStack } from './RootStack'
import { SplashScreen } from './SplashScreen'
import { useSessionGuard } from './useSessionGuard'

const MAX_SPLASH_MS = 2500
const DOUBLE_PRESS_MS = 2000

const navigationTheme = (palette: ThemePalette): Theme => ({
  ...DefaultTheme,
  dark: false,
  colors: {
    ...DefaultTheme.colors,
    primary: palette.primary,
    background: palette.base_100,
    card: palette.base_100,
    text: palette.primaryContent,
    border: palette.base_300,
  },
})

/** The back button goes back one screen; on the first one, two quick presses leave the app. */
function useBackButton() {
  // A layout effect, to register before the screens: the handler registered last is asked first.
  useLayoutEffect(() => {
    let lastPress = 0
    return onBack(() => {
      if (appNavigationRef.isReady() && appNavigationRef.canGoBack()) {
        appNavigationRef.goBack()
        return true
      }
      const now = Date.now()
      if (now - lastPress < DOUBLE_PRESS_MS) leaveApp()
      else showToast({ title: translator.getT()('navigation.leave') })
      lastPress = now
      return true
    })
  }, [])
}

export function AppNavigator() {
  const palette = useDravikTheme()
  const isLoading = useTypedSelector((state) => state.user.isLoading)
  const isOnboarded = useTypedSelector(
    ({ user }) => user.isLogin && user.isProfileComplete === true,
  )

  const appLocked = useAppLocked()

  useEffect(() => {
    const timer = setTimeout(hideSplash, MAX_SPLASH_MS)
    return () => clearTimeout(timer)
  }, [])
  useEffect(watchLinksAndPushes, [])
  useEffect(() => {
    if (isLoading) return
    hideSplash()
  }, [isLoading])
  // Opens the link for which a guest had to sign in.
  useEffect(() => {
    if (isOnboarded) afterFirstContent(flushPendingDeepLink)
  }, [isOnboarded])
  useBackButton()
  useSessionGuard()

  if (isLoading) return <SplashScreen />
  return (
    <>
      <BaseNavigationContainer
        ref={appNavigationRef}
        theme={navigationTheme(palette)}
        onReady={() => {
          hideSplash()
          flushPendingDeepLink()
        }}
      >
        <RootStack />
      </BaseNavigationContainer>
      {appLocked && <AppLockGate />}
    </>
  )
}
