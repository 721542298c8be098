import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { openRoute } from '@/Presentation/DeepLinks/openRoute'
import { placeOfNotice } from '@/Presentation/DeepLinks/placeOfNotice'
import { openConversationWith } from '@/Presentation/Messages/openConversationWith'
import type { NotificationRecord } from '@/Services/Notifications/notification'

/** Opens what the notification tells of: the chat, or the post with its comments over it. */
export function openNotification(notification: NotificationRecord): void {
  const { kind, actorId, actorName, actorImage, postId } = notification
  if (kind === 'MESSAGE' && actorId) {
    return void openConversationWith({ userId: actorId, name: actorName, image: actorImage })
  }
  const route = placeOfNotice(notification)
  if (!route) return
  openRoute(route)
  if ((kind === 'COMMENT' || kind === 'COMMENT_REPLY') && postId && appNavigationRef.isReady()) {
    appNavigationRef.navigate('CommentsScreen', { postId })
  }
}
