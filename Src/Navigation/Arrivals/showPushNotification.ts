import { currentToken } from '@/Core/Session/token'
import { createChannel, showNotice } from '@/Platform/notices/notices'
import type { PushMessage } from '@/Platform/notices/push.types'
import { isChatOnScreen } from '@/Presentation/Messages/announceMessage'
import { translateServerText } from '@/Presentation/Translations/serverSentences'
import { translator } from '@/Presentation/Translations/translator'
import { isAppLocked } from '@/Services/AppLock/appLock'
import { notificationKind } from '@/Services/Notifications/notification'
import { isRealtimeConnected } from '@/Services/Realtime/realtime'
import { senderIdOfPush } from './routeOfPush'

const CHANNEL_ID = 'default'
const APP_NAME = 'Tarnivel'
const KINDS_FROM_SOCKET = ['MESSAGE', 'DEVICE_APPROVAL_REQUEST']

let channel: Promise<boolean> | undefined

/**
 * Creates the notification channel once; retried with the next message if that failed. Push
 * messages that Android shows by itself need it too.
 */
export function ensureDefaultNotificationChannel(): Promise<boolean> {
  channel ??= createChannel({
    id: CHANNEL_ID,
    name: translator.getT()('notificationScreen.channel'),
    importance: 'high',
    vibration: true,
    lights: true,
  }).then((isCreated) => {
    if (!isCreated) channel = undefined
    return isCreated
  })
  return channel
}

async function showPush(title: string, body: string, { data }: PushMessage): Promise<void> {
  // Nobody is signed in: the message was for the previous user.
  if (!currentToken()) return
  // One notification per sender: each new message replaces the one before.
  const senderId = notificationKind(data) === 'MESSAGE' && senderIdOfPush(data)
  const id = senderId ? `message-${senderId}` : undefined
  if (await ensureDefaultNotificationChannel())
    await showNotice({
      id,
      title,
      body: translateServerText(body, translator.language),
      data,
      channel: CHANNEL_ID,
    })
}

/** Handles a push message that arrives while the app is open: Android does not show those. */
export async function showForegroundPushNotification(message: PushMessage): Promise<void> {
  const { notification = {}, data } = message
  // With a live connection the app announces new messages and sign-ins by itself.
  const socketAnnounces = isRealtimeConnected() && !isAppLocked()
  const kind = notificationKind(data)
  if (socketAnnounces && KINDS_FROM_SOCKET.includes(kind)) return
  const isWithSender = ({ peerUserId }: { peerUserId: string }) =>
    peerUserId === senderIdOfPush(data)
  if (kind === 'MESSAGE' && isChatOnScreen(isWithSender)) return
  await showPush(
    notification.title ?? data.title ?? APP_NAME,
    notification.body ?? data.body ?? '',
    message,
  )
}

/** Shows a background push message, unless it has a `notification` text: Android shows those. */
export async function showBackgroundDataPushNotification(message: PushMessage): Promise<void> {
  const { notification, data } = message
  if (notification?.title || notification?.body) return
  const [title, body] = [data.title ?? '', data.body ?? '']
  if (title || body) await showPush(title || APP_NAME, body, message)
}
