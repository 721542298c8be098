import { getApps } from '@react-native-firebase/app'
import {
  deleteToken,
  getInitialNotification,
  getMessaging,
  getToken,
  type Messaging,
  onMessage,
  onNotificationOpenedApp,
  onTokenRefresh,
  type RemoteMessage,
  setBackgroundMessageHandler,
} from '@react-native-firebase/messaging'
import type { Push, PushMessage } from './push.types'

export type { PushMessage } from './push.types'

/** `null` in a build without the service's configuration. */
function service(): Messaging | null {
  try {
    return getApps().length > 0 ? getMessaging() : null
  } catch {
    return null
  }
}

function messageOf({ notification, data = {} }: RemoteMessage): PushMessage {
  const texts = Object.entries(data).map(([name, value]) => [
    name,
    typeof value === 'string' ? value : JSON.stringify(value),
  ])
  return {
    ...(notification && { notification: { title: notification.title, body: notification.body } }),
    data: Object.fromEntries(texts),
  }
}

const nothing = () => {}

export const getFcmToken: Push['getFcmToken'] = async () => {
  const messaging = service()
  // It fails without a network or without Google's services.
  return messaging ? getToken(messaging).catch(() => null) : null
}

export const dropFcmToken: Push['dropFcmToken'] = async () => {
  const messaging = service()
  if (!messaging) return true
  return deleteToken(messaging).then(
    () => true,
    () => false,
  )
}

export const onPushToken: Push['onPushToken'] = (listener) => {
  const messaging = service()
  return messaging ? onTokenRefresh(messaging, listener) : nothing
}

export const onPush: Push['onPush'] = (listener) => {
  const messaging = service()
  return messaging ? onMessage(messaging, (message) => listener(messageOf(message))) : nothing
}

export const onPushOpened: Push['onPushOpened'] = (listener) => {
  const messaging = service()
  return messaging
    ? onNotificationOpenedApp(messaging, (message) => listener(messageOf(message)))
    : nothing
}

// The package tells it once.
let launched: Promise<PushMessage | null> | undefined

export const launchPush: Push['launchPush'] = () => {
  const messaging = service()
  launched ??= messaging
    ? getInitialNotification(messaging).then(
        (message) => message && messageOf(message),
        () => null,
      )
    : Promise.resolve(null)
  return launched
}

export const handlePushInBackground: Push['handlePushInBackground'] = (handler) => {
  const messaging = service()
  if (messaging) setBackgroundMessageHandler(messaging, (message) => handler(messageOf(message)))
}
