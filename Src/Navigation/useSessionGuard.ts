import { useEffect } from 'react'
import { setAuthInvalidHandler } from '@/Core/Network'
import { isLoggingOut, logOut } from '@/Core/Session/logOut'
import { useHasSession } from '@/Core/Session/token'
import { useAppDispatch, useTypedSelector } from '@/Core/Store/store'
import { showAlert } from '@/Platform/dialogs/alert'
import { appState, onAppState } from '@/Platform/frame/appState'
import { translator } from '@/Presentation/Translations/translator'
import { closeAppLock } from '@/Services/AppLock/appLock'

/** What holds from the first moment on: the server can end a session, and whoever leaves is locked out. */
export function useSessionGuard(): void {
  const dispatch = useAppDispatch()
  const isSignedIn = useTypedSelector(({ user }) => user.isLogin && Boolean(user.token))
  const hasSession = useHasSession()

  // Also while the profile form is open, before the person counts as signed in.
  useEffect(() => {
    if (!hasSession) return
    setAuthInvalidHandler(async () => {
      // Whoever is leaving by themselves needs no reason.
      if (isLoggingOut()) return
      await dispatch(logOut({ sendPending: false }))
      // Nobody asked for it, so the sign-in screen needs a reason.
      const t = translator.texts()
      void showAlert(t('navigation.sessionEnded'), t('navigation.sessionEndedMessage'))
    })
    return () => setAuthInvalidHandler()
  }, [dispatch, hasSession])

  useEffect(() => {
    if (!isSignedIn) return
    let lastAppState = appState()
    return onAppState((next) => {
      // Also on the way back: a PIN may have been confirmed since the person left.
      if (lastAppState !== 'active' || next !== 'active') closeAppLock()
      lastAppState = next
    })
  }, [isSignedIn])
}
