import { getActiveProfileSelection } from '@/Core/ActiveProfile/selection'
import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { maybeSyncServerChats } from '@/Services/Messages/chatList'
import { messageStore } from '@/Services/Messages/messageStore'
import type { Conversation } from '@/Services/Messages/records'
import { sortConversations } from './messageTexts'

/** How long to wait for the newest chats before using those stored on the phone. */
const PATIENCE_MS = 1500

const lookAtNewest = () =>
  Promise.race([
    maybeSyncServerChats({ force: true }),
    new Promise((resolve) => setTimeout(resolve, PATIENCE_MS)),
  ])

/** Opens the chat; without one, the inbox. `isOverInbox`: "back" from the chat opens the inbox. */
function show(chat: Conversation | undefined, isOverInbox = false): void {
  if (!appNavigationRef.isReady()) return
  appNavigationRef.navigate(
    'MessageStack',
    chat
      ? {
          screen: 'MessageThreadScreen',
          params: { conversationId: chat.id },
          initial: !isOverInbox,
        }
      : { screen: 'MessageScreen', pop: true },
  )
}

/** Opens the chat of a new message, or the inbox if an unknown chat cannot be loaded in time. */
export async function openChatWithId(chatId: string): Promise<void> {
  const find = () => messageStore().findByChatId(chatId)
  if (!find()) await lookAtNewest()
  show(find(), true)
}

/**
 * Opens the chat in which `writer` wrote to the user or to one of the user's pages: if there are
 * several, the latest unread one. Opens the inbox if there is no such chat.
 */
export async function openChatOf(writer: { userId: string; name?: string }): Promise<void> {
  const shown = () => appNavigationRef.getCurrentRoute()?.key
  const pressedOn = shown()
  await lookAtNewest()
  // Stay if another screen has opened meanwhile, such as this chat after an earlier press.
  if (shown() !== pressedOn) return
  const chats = sortConversations(messageStore().getCachedConversations()).filter(
    ({ peerUserId, peerName }) =>
      peerUserId === writer.userId && (!writer.name || peerName === writer.name),
  )
  show(chats.length > 1 ? chats.find(({ unreadCount }) => unreadCount > 0) : chats[0])
}

/**
 * Opens the chat of a pressed notification if the inbox does not list it: the inbox shows only
 * chats of the active profile, but the message may be for another of the user's profiles.
 */
export async function openChatMissingInInbox(writerId: string): Promise<void> {
  const [side] = await Promise.all([getActiveProfileSelection(), lookAtNewest()])
  if (appNavigationRef.getCurrentRoute()?.name !== 'MessageScreen') return
  const pageId = side.type === 'page' ? side.page.id : undefined
  const newest = sortConversations(messageStore().getCachedConversations()).find(
    ({ peerUserId, unreadCount }) => peerUserId === writerId && unreadCount > 0,
  )
  if (newest && newest.senderPageId !== pageId) show(newest)
}
