import { useEffect } from 'react'
import { currentToken } from '@/Core/Session/token'
import { useTypedSelector } from '@/Core/Store/store'
import { appState, onAppState } from '@/Platform/frame/appState'
import { resumeUploads } from '@/Presentation/Screens/AuthOnboardingStack/ProfileSetup/sendPictures'
import {
  bootstrapActivitySession,
  flushPendingActivitySession,
  scheduleActivitySync,
} from '@/Services/Activity/activitySession'
import { firstTrendingVideos } from '@/Services/Dodar/videoPages'
import { bootstrapMessagingSession } from '@/Services/Messages/messagingSession'
import {
  registerPushNotifications,
  watchPreviousRegistration,
} from '@/Services/Notifications/pushRegistration'
import { readDrafts } from '@/Services/Posts/drafts/drafts'
import { restoreLostPhotos } from '@/Services/Posts/drafts/lostPhotos'
import { refreshCurrentUser } from '@/Services/Users/refreshCurrentUser'
import { ensureDefaultNotificationChannel } from './Arrivals/showPushNotification'
import { preloadScreens } from './Navigators/lazyScreen'
import { syncReactionMode } from './syncReactionMode'

const PREFETCH_DELAY_MS = 3000
const ACTIVITY_INTERVAL_MS = 480_000

const warnOfActivity = (error: unknown) => console.warn('Activity session error:', error)

/** Starts the app's background work, most of it only while a person is signed in. */
export function useBackgroundTasks(): void {
  const isSignedIn = useTypedSelector(({ user }) => user.isLogin && Boolean(user.token))
  const isOnboarded = useTypedSelector(
    ({ user }) => user.isLogin && user.isProfileComplete === true,
  )
  const user = useTypedSelector((state) => state.user.user)
  const userId = user ? (user.user_id ?? user.id) : undefined

  useEffect(() => {
    if (!isSignedIn || !currentToken()) return
    let isCancelled = false
    // Ignores failures: the screen with the videos loads them again by itself.
    const prefetchTimer = setTimeout(() => firstTrendingVideos().catch(() => {}), PREFETCH_DELAY_MS)
    void syncReactionMode(() => isCancelled)
    void refreshCurrentUser()
    readDrafts()
    void restoreLostPhotos()
    void ensureDefaultNotificationChannel()
    const stopPushRegistration = registerPushNotifications()
    return () => {
      isCancelled = true
      clearTimeout(prefetchTimer)
      stopPushRegistration()
    }
  }, [isSignedIn])

  useEffect(watchPreviousRegistration, [])
  useEffect(() => {
    if (isOnboarded) void resumeUploads()
  }, [isOnboarded])
  useEffect(() => void preloadScreens(), [])

  useEffect(() => {
    if (!isSignedIn || userId === undefined) return
    const stopMessaging = bootstrapMessagingSession()
    bootstrapActivitySession().catch(warnOfActivity)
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
        void refreshCurrentUser()
      }
      if (!wasAway && next !== 'active') {
        flushPendingActivitySession({ forceWatchTime: true }).catch(warnOfActivity)
      }
    })
    const activityTimer = setInterval(() => {
      if (lastAppState === 'active') scheduleActivitySync()
    }, ACTIVITY_INTERVAL_MS)
    return () => {
      stopWatching()
      clearInterval(activityTimer)
    }
  }, [isSignedIn])
}
