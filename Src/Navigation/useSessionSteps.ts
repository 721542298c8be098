import { useEffect } from 'react'
import { setAuthInvalidHandler } from '@/Core/Network'
import { logOut } from '@/Core/Session/logOut'
import { afterFirstContent } from '@/Core/Session/startUp'
import { currentToken, useHasSession } from '@/Core/Session/token'
import { useAppDispatch, useTypedSelector } from '@/Core/Store/store'
import { showAlert } from '@/Platform/dialogs/alert'
import { appState, onAppState } from '@/Platform/frame/appState'
import { resumePictures } from '@/Presentation/Screens/AuthOnboardingStack/ProfileSetup/sendPictures'
import { translator } from '@/Presentation/Translations/translator'
import {
  bootstrapActivitySession,
  flushPendingActivitySession,
  scheduleActivitySync,
} from '@/Services/Activity/activitySession'
import { closeAppLock } from '@/Services/AppLock/appLock'
import { firstVideos } from '@/Services/Dodar/videoPages'
import { bootstrapMessagingSession } from '@/Services/Messages/messagingSession'
import {
  registerPushNotifications,
  watchLeftAddress,
} from '@/Services/Notifications/pushRegistration'
import { takeUpLostPhotos } from '@/Services/Posts/lostPhotos'
import { renewOwnRecord } from '@/Services/Users/renewOwnRecord'
import { ensureDefaultNotificationChannel } from './Arrivals/showPushNotification'
import { loadAreas } from './Navigators/later'
import { syncAppLockFromMe } from './syncAppLockFromMe'

const PREFETCH_WAIT_MS = 3000
const ACTIVITY_PERIOD_MS = 480_000

const warn = (error: unknown) => console.warn('Activity session error:', error)

/** Everything that runs for a signed-in session, after the person has something to look at. */
export function useSessionSteps(): void {
  const dispatch = useAppDispatch()
  const isSignedIn = useTypedSelector(({ user }) => user.isLogin && Boolean(user.token))
  const hasSession = useHasSession()
  const user = useTypedSelector((state) => state.user.user)
  const userId = user ? (user.user_id ?? user.id) : undefined

  // Also while the profile form is open, before the person counts as signed in.
  useEffect(() => {
    if (!hasSession) return
    setAuthInvalidHandler(() => {
      const t = translator.texts()
      void dispatch(logOut({ sendPending: false }))
      // Nobody asked for it, so the sign-in screen needs a reason.
      void showAlert(t('navigation.sessionEnded'), t('navigation.sessionEndedMessage'))
    })
    return () => setAuthInvalidHandler()
  }, [dispatch, hasSession])

  useEffect(() => {
    if (!isSignedIn) return
    let cancelled = false
    const isCancelled = () => cancelled
    let prefetch: ReturnType<typeof setTimeout> | undefined
    let stopPushes: (() => void) | undefined
    const stopWaiting = afterFirstContent(() => {
      if (!currentToken()) return
      // The pager asks again by itself.
      prefetch = setTimeout(() => firstVideos().catch(() => {}), PREFETCH_WAIT_MS)
      void syncAppLockFromMe(isCancelled)
      void renewOwnRecord()
      void takeUpLostPhotos()
      void ensureDefaultNotificationChannel()
      stopPushes = registerPushNotifications()
    })
    return () => {
      cancelled = true
      clearTimeout(prefetch)
      stopPushes?.()
      stopWaiting()
    }
  }, [isSignedIn])

  useEffect(() => {
    let stopWatching: (() => void) | undefined
    const stopWaiting = afterFirstContent(() => {
      stopWatching = watchLeftAddress()
    })
    return () => {
      stopWaiting()
      stopWatching?.()
    }
  }, [])
  useEffect(() => afterFirstContent(() => void resumePictures()), [])
  useEffect(() => afterFirstContent(() => void loadAreas()), [])

  useEffect(() => {
    if (!isSignedIn || userId === undefined) return
    let stopMessaging: (() => void) | undefined
    const stopWaiting = afterFirstContent(() => {
      stopMessaging = bootstrapMessagingSession()
      bootstrapActivitySession().catch(warn)
    })
    return () => {
      stopWaiting()
      stopMessaging?.()
    }
  }, [isSignedIn, userId])

  useEffect(() => {
    if (!isSignedIn) return
    let lastAppState = appState()
    const stopWatching = onAppState((next) => {
      const wasAway = lastAppState !== 'active'
      lastAppState = next
      // Also on the way back: a PIN may have been confirmed since the person left.
      if (wasAway || next !== 'active') closeAppLock()
      if (wasAway && next === 'active') {
        scheduleActivitySync()
        void renewOwnRecord()
      }
      if (!wasAway && next !== 'active') {
        flushPendingActivitySession({ forceWatchTime: true }).catch(warn)
      }
    })
    const period = setInterval(() => {
      if (lastAppState === 'active') scheduleActivitySync()
    }, ACTIVITY_PERIOD_MS)
    return () => {
      stopWatching()
      clearInterval(period)
    }
  }, [isSignedIn])
}
