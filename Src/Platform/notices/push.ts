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

/** `null` in a build without the messaging service's configuration. */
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

let latest: string | undefined

/** `null` for a duplicate: if a press starts the app, the package reports that press twice. */
function onlyOnce(message: RemoteMessage | null): PushMessage | null {
  if (!message || (message.messageId && message.messageId === latest)) return null
  latest = message.messageId
  return messageOf(message)
}

const nothing = () => {}

export const getFcmToken: Push['getFcmToken'] = async () => {
  const messaging = service()
  // Rejects without a network or Google's services.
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
    ? onNotificationOpenedApp(messaging, (message) => {
        const opened = onlyOnce(message)
        if (opened) listener(opened)
      })
    : nothing
}

export const launchPush: Push['launchPush'] = async () => {
  const messaging = service()
  if (!messaging) return null
  const next = () => getInitialNotification(messaging).then(onlyOnce, () => null)
  // The package may first return an earlier press, and only then the one that opened this window.
  return (await next()) ?? next()
}

export const handlePushInBackground: Push['handlePushInBackground'] = (handler) => {
  const messaging = service()
  if (messaging) setBackgroundMessageHandler(messaging, (message) => handler(messageOf(message)))
}
