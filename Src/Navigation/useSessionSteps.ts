import { useEffect } from 'react'
import { currentToken } from '@/Core/Session/token'
import { useTypedSelector } from '@/Core/Store/store'
import { appState, onAppState } from '@/Platform/frame/appState'
import { resumePictures } from '@/Presentation/Screens/AuthOnboardingStack/ProfileSetup/sendPictures'
import {
  bootstrapActivitySession,
  flushPendingActivitySession,
  scheduleActivitySync,
} from '@/Services/Activity/activitySession'
import { firstVideos } from '@/Services/Dodar/videoPages'
import { bootstrapMessagingSession } from '@/Services/Messages/messagingSession'
import {
  registerPushNotifications,
  watchLeftAddress,
} from '@/Services/Notifications/pushRegistration'
import { readDrafts } from '@/Services/Posts/drafts/drafts'
import { takeUpLostPhotos } from '@/Services/Posts/drafts/lostPhotos'
import { renewOwnRecord } from '@/Services/Users/renewOwnRecord'
import { ensureDefaultNotificationChannel } from './Arrivals/showPushNotification'
import { loadAreas } from './Navigators/lazyScreen'
import { syncReactionMode } from './syncReactionMode'

const PREFETCH_WAIT_MS = 3000
const ACTIVITY_PERIOD_MS = 480_000

const warn = (error: unknown) => console.warn('Activity session error:', error)

/** Starts the app's background work, most of it only while a person is signed in. */
export function useSessionSteps(): void {
  const isSignedIn = useTypedSelector(({ user }) => user.isLogin && Boolean(user.token))
  const isInside = useTypedSelector(({ user }) => user.isLogin && user.isProfileComplete === true)
  const user = useTypedSelector((state) => state.user.user)
  const userId = user ? (user.user_id ?? user.id) : undefined

  useEffect(() => {
    if (!isSignedIn || !currentToken()) return
    let cancelled = false
    // Ignores failures: the screen with the videos loads them again by itself.
    const prefetch = setTimeout(() => firstVideos().catch(() => {}), PREFETCH_WAIT_MS)
    void syncReactionMode(() => cancelled)
    void renewOwnRecord()
    readDrafts()
    void takeUpLostPhotos()
    void ensureDefaultNotificationChannel()
    const stopPushes = registerPushNotifications()
    return () => {
      cancelled = true
      clearTimeout(prefetch)
      stopPushes()
    }
  }, [isSignedIn])

  useEffect(watchLeftAddress, [])
  useEffect(() => {
    if (isInside) void resumePictures()
  }, [isInside])
  useEffect(() => void loadAreas(), [])

  useEffect(() => {
    if (!isSignedIn || userId === undefined) return
    const stopMessaging = bootstrapMessagingSession()
    bootstrapActivitySession().catch(warn)
    return stopMessaging
  }, [isSignedIn, userId])

  useEffect(() => {
    if (!isSignedIn) return
    let lastAppState = appState()
    const stopWatching = onAppState((next) => {
      const wasAway = lastAppState !== 'active'
      lastAppState = next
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
