import { openRoute } from '@/Presentation/DeepLinks/openRoute'
import { routeForNotification } from '@/Presentation/DeepLinks/routeForNotification'
import { openChatFrom } from '@/Presentation/Messages/openChat'
import type { NotificationRecord } from '@/Services/Notifications/notification'

/** Opens the chat, post or screen that the notification is about. */
export function openNotification(notification: NotificationRecord): void {
  const { kind, actorId, actorName, recipientPageId } = notification
  if (kind === 'MESSAGE' && actorId) {
    return void openChatFrom({ userId: actorId, name: actorName })
  }
  const notifiedPageId = Number(recipientPageId) || undefined
  const route = routeForNotification({ ...notification, notifiedPageId })
  // `true`: "back" returns to the notifications.
  if (route) openRoute(route, true)
}
