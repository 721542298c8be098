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
function getService(): Messaging | null {
  try {
    return getApps().length > 0 ? getMessaging() : null
  } catch {
    return null
  }
}

function toPushMessage({ notification, data = {} }: RemoteMessage): PushMessage {
  const texts = Object.entries(data).map(([name, value]) => [
    name,
    typeof value === 'string' ? value : JSON.stringify(value),
  ])
  return {
    ...(notification && { notification: { title: notification.title, body: notification.body } }),
    data: Object.fromEntries(texts),
  }
}

let lastMessageId: string | undefined

/** `null` for a duplicate: if a press starts the app, the package reports that press twice. */
function skipDuplicate(message: RemoteMessage | null): PushMessage | null {
  if (!message || (message.messageId && message.messageId === lastMessageId)) return null
  lastMessageId = message.messageId
  return toPushMessage(message)
}

const noop = () => {}

export const getFcmToken: Push['getFcmToken'] = async () => {
  const messaging = getService()
  // Rejects without a network or Google's services.
  return messaging ? getToken(messaging).catch(() => null) : null
}

export const deleteFcmToken: Push['deleteFcmToken'] = async () => {
  const messaging = getService()
  if (!messaging) return true
  return deleteToken(messaging).then(
    () => true,
    () => false,
  )
}

export const onPushToken: Push['onPushToken'] = (listener) => {
  const messaging = getService()
  return messaging ? onTokenRefresh(messaging, listener) : noop
}

export const onPush: Push['onPush'] = (listener) => {
  const messaging = getService()
  return messaging ? onMessage(messaging, (message) => listener(toPushMessage(message))) : noop
}

export const onPushOpened: Push['onPushOpened'] = (listener) => {
  const messaging = getService()
  return messaging
    ? onNotificationOpenedApp(messaging, (message) => {
        const opened = skipDuplicate(message)
        if (opened) listener(opened)
      })
    : noop
}

export const launchPush: Push['launchPush'] = async () => {
  const messaging = getService()
  if (!messaging) return null
  const readPress = () => getInitialNotification(messaging).then(skipDuplicate, () => null)
  // The package may first return an earlier press, and only then the one that opened this window.
  return (await readPress()) ?? readPress()
}

export const handlePushInBackground: Push['handlePushInBackground'] = (handler) => {
  const messaging = getService()
  if (messaging)
    setBackgroundMessageHandler(messaging, (message) => handler(toPushMessage(message)))
}
