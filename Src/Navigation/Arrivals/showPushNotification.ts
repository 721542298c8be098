import { currentToken } from '@/Core/Session/token'
import { createChannel, showNotice } from '@/Platform/notices/notices'
import type { PushMessage } from '@/Platform/notices/push.types'
import { isReadingFrom } from '@/Presentation/Messages/announceMessage'
import { serverSentence } from '@/Presentation/Translations/serverSentences'
import { translator } from '@/Presentation/Translations/translator'
import { isAppLocked } from '@/Services/AppLock/appLock'
import { kindOf } from '@/Services/Notifications/notification'
import { isRealtimeHere } from '@/Services/Realtime/realtime'
import { actorOfPush } from './routeOfPush'

const CHANNEL = 'default'
const APP = 'Tarnivel'
const ANNOUNCED_LIVE = ['MESSAGE', 'DEVICE_APPROVAL_REQUEST']

let channel: Promise<boolean> | undefined

/**
 * Creates the notification channel once; retried with the next message if that failed. Push
 * messages that Android shows by itself need it too.
 */
export function ensureDefaultNotificationChannel(): Promise<boolean> {
  channel ??= createChannel({
    id: CHANNEL,
    name: translator.texts()('notificationScreen.channel'),
    importance: 'high',
    vibration: true,
    lights: true,
  }).then((isMade) => {
    if (!isMade) channel = undefined
    return isMade
  })
  return channel
}

async function show(title: string, body: string, { data }: PushMessage): Promise<void> {
  // Nobody is signed in: the message was for the previous user.
  if (!currentToken()) return
  // One notification per sender: each new message replaces the one before.
  const writer = kindOf(data) === 'MESSAGE' && actorOfPush(data)
  const id = writer ? `message-${writer}` : undefined
  if (await ensureDefaultNotificationChannel())
    await showNotice({
      id,
      title,
      body: serverSentence(body, translator.language),
      data,
      channel: CHANNEL,
    })
}

/** Handles a push message that arrives while the app is open: Android does not show those. */
export async function showForegroundPushNotification(message: PushMessage): Promise<void> {
  const { notification = {}, data } = message
  // With a live connection the app announces new messages and sign-ins by itself.
  const isLive = isRealtimeHere() && !isAppLocked()
  const kind = kindOf(data)
  if (isLive && ANNOUNCED_LIVE.includes(kind)) return
  const isFromSender = ({ peerUserId }: { peerUserId: string }) => peerUserId === actorOfPush(data)
  if (kind === 'MESSAGE' && isReadingFrom(isFromSender)) return
  await show(notification.title ?? data.title ?? APP, notification.body ?? data.body ?? '', message)
}

/** Shows a background push message, unless it has a `notification` text: Android shows those. */
export async function showBackgroundDataPushNotification(message: PushMessage): Promise<void> {
  const { notification, data } = message
  if (notification?.title || notification?.body) return
  const [title, body] = [data.title ?? '', data.body ?? '']
  if (title || body) await show(title || APP, body, message)
}
