import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { openRoute } from '@/Presentation/DeepLinks/openRoute'
import { placeOfNotice } from '@/Presentation/DeepLinks/placeOfNotice'
import { openChatOf } from '@/Presentation/Messages/openChat'
import type { NotificationRecord } from '@/Services/Notifications/notification'

/** Opens what the notification tells of: the chat, or the post with its comments over it. */
export function openNotification(notification: NotificationRecord): void {
  const { kind, actorId, actorName, postId, recipientPageId } = notification
  if (kind === 'MESSAGE' && actorId) {
    return void openChatOf({ userId: actorId, name: actorName })
  }
  const recipientPage = Number(recipientPageId) || undefined
  const route = placeOfNotice({ ...notification, recipientPage })
  if (!route) return
  openRoute(route)
  if ((kind === 'COMMENT' || kind === 'COMMENT_REPLY') && postId && appNavigationRef.isReady()) {
    appNavigationRef.navigate('CommentsScreen', { postId, actsAs: route.actsAs })
  }
}
