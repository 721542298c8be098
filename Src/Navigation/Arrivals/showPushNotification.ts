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

/** The system's own notices of push messages need it too. Made once; one that could not be made is tried again with the next message. */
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
  // It was meant for somebody who has left.
  if (!currentToken()) return
  // What one person writes is one notice, however many messages it takes them.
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

/** While the app is in front the system shows none of its push messages. */
export async function showForegroundPushNotification(message: PushMessage): Promise<void> {
  const { notification = {}, data } = message
  // What comes live is announced by the app itself, or seen already.
  const isLive = isRealtimeHere() && !isAppLocked()
  const kind = kindOf(data)
  if (isLive && ANNOUNCED_LIVE.includes(kind)) return
  const isFromSender = ({ peerUserId }: { peerUserId: string }) => peerUserId === actorOfPush(data)
  if (kind === 'MESSAGE' && isReadingFrom(isFromSender)) return
  await show(notification.title ?? data.title ?? APP, notification.body ?? data.body ?? '', message)
}

/** In the background the system shows those that bring a text of their own. */
export async function showBackgroundDataPushNotification(message: PushMessage): Promise<void> {
  const { notification, data } = message
  if (notification?.title || notification?.body) return
  const [title, body] = [data.title ?? '', data.body ?? '']
  if (title || body) await show(title || APP, body, message)
}
