import { getActiveProfileSelection } from '@/Core/ActiveProfile/selection'
import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { maybeSyncServerChats } from '@/Services/Messages/chatList'
import { messageStore } from '@/Services/Messages/messageStore'
import type { Conversation } from '@/Services/Messages/records'
import { sortConversations } from './messageTexts'

/** How long to wait for the newest chats before using those stored on the phone. */
const SYNC_TIMEOUT_MS = 1500

const syncChats = () =>
  Promise.race([
    maybeSyncServerChats({ force: true }),
    new Promise((resolve) => setTimeout(resolve, SYNC_TIMEOUT_MS)),
  ])

/** Opens the chat; without one, the inbox. `returnsToInbox`: "back" then leads to the inbox. */
function navigateToChat(chat: Conversation | undefined, returnsToInbox = false): void {
  if (!appNavigationRef.isReady()) return
  appNavigationRef.navigate(
    'MessageStack',
    chat
      ? {
          screen: 'MessageThreadScreen',
          params: { conversationId: chat.id },
          initial: !returnsToInbox,
        }
      : { screen: 'MessageScreen', pop: true },
  )
}

/** Opens the chat of a new message, or the inbox if an unknown chat cannot be loaded in time. */
export async function openChatWithId(chatId: string): Promise<void> {
  const findChat = () => messageStore().findByChatId(chatId)
  if (!findChat()) await syncChats()
  navigateToChat(findChat(), true)
}

/**
 * Opens the chat in which `sender` wrote to the user or to one of the user's pages: if there are
 * several, the latest unread one. Opens the inbox if there is no such chat.
 */
export async function openChatFrom(sender: { userId: string; name?: string }): Promise<void> {
  const currentRouteKey = () => appNavigationRef.getCurrentRoute()?.key
  const initialRouteKey = currentRouteKey()
  await syncChats()
  // Stay if another screen has opened meanwhile, such as this chat after an earlier press.
  if (currentRouteKey() !== initialRouteKey) return
  const chats = sortConversations(messageStore().getCachedConversations()).filter(
    ({ peerUserId, peerName }) =>
      peerUserId === sender.userId && (!sender.name || peerName === sender.name),
  )
  navigateToChat(chats.length > 1 ? chats.find(({ unreadCount }) => unreadCount > 0) : chats[0])
}

/**
 * Opens the chat of a pressed notification if the inbox does not list it: the inbox shows only
 * chats of the active profile, but the message may be for another of the user's profiles.
 */
export async function openUnlistedChat(senderId: string): Promise<void> {
  const [actor] = await Promise.all([getActiveProfileSelection(), syncChats()])
  if (appNavigationRef.getCurrentRoute()?.name !== 'MessageScreen') return
  const pageId = actor.type === 'page' ? actor.page.id : undefined
  const newestUnread = sortConversations(messageStore().getCachedConversations()).find(
    ({ peerUserId, unreadCount }) => peerUserId === senderId && unreadCount > 0,
  )
  if (newestUnread && newestUnread.senderPageId !== pageId) navigateToChat(newestUnread)
}
