import { useEffect, useRef } from 'react'
import { setAuthInvalidHandler } from '@/Core/Network'
import { logOut } from '@/Core/Session/logOut'
import { afterFirstContent } from '@/Core/Session/startUp'
import { useAppDispatch, useTypedSelector } from '@/Core/Store/store'
import { showAlert } from '@/Platform/dialogs/alert'
import { appState, onAppState } from '@/Platform/frame/appState'
import { translator } from '@/Presentation/Translations/translator'
import {
  bootstrapActivitySession,
  flushPendingActivitySession,
  scheduleActivitySync,
} from '@/Services/Activity/activitySession'
import { prefetchShortVideos } from './prefetchShortVideos'
import { syncReactionMode } from './syncReactionMode'
import { bootstrapMessagingSession, registerPushNotifications } from './upcoming'

const PREFETCH_WAIT_MS = 3000
const ACTIVITY_PERIOD_MS = 480_000

const warn = (error: unknown) => console.warn('Activity session error:', error)

/** Everything that runs for a signed-in session, after the person has something to look at. */
export function useSessionSteps(): void {
  const dispatch = useAppDispatch()
  const token = useTypedSelector(({ user }) => (user.isLogin ? user.token : null))
  const user = useTypedSelector((state) => state.user.user)
  const userId = user ? (user.user_id ?? user.id) : undefined
  const userRecord = useRef(user)
  userRecord.current = user

  useEffect(() => {
    if (!token) return
    setAuthInvalidHandler(() => {
      const t = translator.texts()
      void dispatch(logOut({ sendPending: false }))
      // Nobody asked for it, so the sign-in screen needs a reason.
      void showAlert(t('navigation.sessionEnded'), t('navigation.sessionEndedMessage'))
    })
    return () => setAuthInvalidHandler()
  }, [dispatch, token])

  useEffect(() => {
    if (!token) return
    let cancelled = false
    let prefetch: ReturnType<typeof setTimeout> | undefined
    const stopWaiting = afterFirstContent(() => {
      prefetch = setTimeout(
        () => void prefetchShortVideos(token, () => cancelled),
        PREFETCH_WAIT_MS,
      )
      void syncReactionMode(token, () => cancelled)
      registerPushNotifications(token)
    })
    return () => {
      cancelled = true
      clearTimeout(prefetch)
      stopWaiting()
    }
  }, [token])

  useEffect(() => {
    if (!token || userId === undefined) return
    return afterFirstContent(() => {
      if (userRecord.current) {
        bootstrapMessagingSession({ token, currentUser: userRecord.current })
      }
      bootstrapActivitySession(token).catch(warn)
    })
  }, [token, userId])

  useEffect(() => {
    if (!token) return
    let last = appState()
    const stopWatching = onAppState((next) => {
      const wasAway = last !== 'active'
      last = next
      if (wasAway && next === 'active') scheduleActivitySync(token)
      if (!wasAway && next !== 'active') {
        flushPendingActivitySession(token, { forceWatchTime: true }).catch(warn)
      }
    })
    const period = setInterval(() => {
      if (last === 'active') scheduleActivitySync(token)
    }, ACTIVITY_PERIOD_MS)
    return () => {
      stopWatching()
      clearInterval(period)
    }
  }, [token])
}
