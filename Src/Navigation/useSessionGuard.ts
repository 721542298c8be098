import { useEffect } from 'react'
import { setAuthInvalidHandler } from '@/Core/Network'
import { isLoggingOut, logOut } from '@/Core/Session/logOut'
import { useHasSession } from '@/Core/Session/token'
import { useAppDispatch, useTypedSelector } from '@/Core/Store/store'
import { showAlert } from '@/Platform/dialogs/alert'
import { appState, onAppState } from '@/Platform/frame/appState'
import { translator } from '@/Presentation/Translations/translator'
import { lockApp } from '@/Services/AppLock/appLock'

/** Signs out when the server ends the session. Locks the app, if a PIN is set, when it is left. */
export function useSessionGuard(): void {
  const dispatch = useAppDispatch()
  const isSignedIn = useTypedSelector(({ user }) => user.isLogin && Boolean(user.token))
  const hasSession = useHasSession()

  // Uses `hasSession`: `isSignedIn` may be false while a new person fills in the profile form.
  useEffect(() => {
    if (!hasSession) return
    setAuthInvalidHandler(async () => {
      // The person is signing out, so a rejected token is expected.
      if (isLoggingOut()) return
      await dispatch(logOut({ sendPending: false }))
      // Explains the sign-in screen, as the person did not sign out themselves.
      const t = translator.getT()
      void showAlert(t('navigation.sessionEnded'), t('navigation.sessionEndedMessage'))
    })
    return () => setAuthInvalidHandler()
  }, [dispatch, hasSession])

  useEffect(() => {
    if (!isSignedIn) return
    let lastAppState = appState()
    return onAppState((next) => {
      // Also locks on return: saving a new PIN unlocks the app, even while it is in the background.
      if (lastAppState !== 'active' || next !== 'active') lockApp()
      lastAppState = next
    })
  }, [isSignedIn])
}
