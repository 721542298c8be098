import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { storeGuestRoute } from '@/Core/Navigation/guestRoute'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { getData, removeItems, storeData } from '@/Core/Storage/storage'
import { afterAlerts } from '@/Platform/dialogs/alert'
import { appState } from '@/Platform/frame/appState'
import { launchNotice, onNoticePress, removeAllNotices } from '@/Platform/notices/notices'
import { launchPush, onPush, onPushOpened } from '@/Platform/notices/push'
import { launchLink, onLink } from '@/Platform/otherApps/links'
import { closeOverlays } from '@/Platform/touch/back'
import type { DeepLinkRoute } from '@/Presentation/DeepLinks/DeepLinkRoute'
import { hasMainApp, isFeels, openRoute } from '@/Presentation/DeepLinks/openRoute'
import { parseDeepLinkUrl } from '@/Presentation/DeepLinks/parseDeepLinkUrl'
import { type PushMessageData, routeOfNotice, routeOfPush } from './routeOfPush'
import { showForegroundPushNotification } from './showPushNotification'

/**
 * The latest route from a link or notification that cannot be opened yet: the navigator is not
 * ready, or a guest has to sign in first.
 */
let pendingRoute: DeepLinkRoute | undefined

/** Storage key for the data of a notification that was pressed while the app had no screen. */
const STORAGE_KEY = 'pendingPushNotification'

/** Delay before opening the link or push that started the app, to let the first screen settle. */
const LAUNCH_DELAY_MS = 500
const PRESS_DELAY_MS = 250
const FEED_DELAY_MS = 150

/** Opens a route as soon as possible: closes sheets first and waits for open alerts. */
export function openDeepLink(route: DeepLinkRoute | undefined): void {
  if (!route) return
  closeOverlays()
  afterAlerts(() => navigateTo(route))
}

/** Timer that opens a post after the switch to the feed. */
let postTimer: ReturnType<typeof setTimeout> | undefined

function navigateTo(route: DeepLinkRoute): void {
  clearTimeout(postTimer)
  if (route.type !== 'post' || isFeels(route) || !hasMainApp()) {
    const hasOpened = openRoute(route)
    pendingRoute = hasOpened ? undefined : route
    // Without the main app this is a guest, who returns to the screen after signing in.
    if (hasOpened && !hasMainApp()) storeGuestRoute()
    return
  }
  // Switch to the feed tab first, so that "back" from the post leads there. Its open screens stay.
  appNavigationRef.navigate('MainApp', { screen: 'FeedStack' } as never, { pop: true })
  postTimer = setTimeout(
    () => (appNavigationRef.isReady() ? openRoute(route) : navigateTo(route)),
    FEED_DELAY_MS,
  )
}

/** Opens the pending route. To be called when the navigator is ready, and after signing in. */
export function flushPendingDeepLink(): void {
  const route = pendingRoute
  pendingRoute = undefined
  openDeepLink(route)
}

/** Stores a notification pressed while there is no screen. The app reads it once it has started. */
export const persistPendingPushNotification = ({ data }: { data: PushMessageData }) =>
  storeData(data, STORAGE_KEY)

async function findPressedNoticeRoute(): Promise<DeepLinkRoute | undefined> {
  const storedData = await getData<PushMessageData>(STORAGE_KEY)
  if (storedData) await removeItems([STORAGE_KEY])
  // Read the launch notification in any case: the next launch would open it otherwise.
  const launchNotification = await launchNotice()
  return routeOfNotice(storedData ?? {}) ?? routeOfNotice(launchNotification?.data ?? {})
}

let isNewLaunch = true

/** Opens the link or notification that launched the app. Not again if the app only remounts. */
async function openLaunchRoute(): Promise<void> {
  if (!isNewLaunch) return
  isNewLaunch = false
  const [link, pressedNoticeRoute] = await Promise.all([launchLink(), findPressedNoticeRoute()])
  const push = await launchPush()
  if (pressedNoticeRoute)
    return void setTimeout(() => openDeepLink(pressedNoticeRoute), PRESS_DELAY_MS)
  const route = push ? routeOfPush(push.data) : link ? parseDeepLinkUrl(link) : undefined
  if (route) setTimeout(() => openDeepLink(route), LAUNCH_DELAY_MS)
}

/** Opens links and pressed notifications, and shows push messages. Returns a stop function. */
export function watchLinksAndPushes(): () => void {
  const unsubscribers = [
    onLink((url) => openDeepLink(parseDeepLinkUrl(url))),
    onPushOpened(({ data }) => openDeepLink(routeOfPush(data))),
    onNoticePress(({ data }) => openDeepLink(routeOfNotice(data))),
    onPush((message) => void showForegroundPushNotification(message)),
  ]
  void openLaunchRoute()
  return () => {
    for (const unsubscribe of unsubscribers) unsubscribe()
    // Unmounted in the background: Android has closed the window. The next window is a new launch
    // with its own link, even if an upload has kept the process running.
    isNewLaunch = appState() !== 'active'
  }
}

onSignOut('clear', async () => {
  pendingRoute = undefined
  await Promise.all([removeItems([STORAGE_KEY]), removeAllNotices()])
})
