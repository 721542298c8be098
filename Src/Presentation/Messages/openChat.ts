import { getActiveProfileSelection } from '@/Core/ActiveProfile/selection'
import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { maybeSyncServerChats } from '@/Services/Messages/chatList'
import { messageStore } from '@/Services/Messages/messageStore'
import type { Conversation } from '@/Services/Messages/records'
import { sortConversations } from './messageTexts'

/** So long the newest chats are waited for; then what the phone knows has to do. */
const PATIENCE_MS = 1500

const lookAtNewest = () =>
  Promise.race([
    maybeSyncServerChats({ force: true }),
    new Promise((resolve) => setTimeout(resolve, PATIENCE_MS)),
  ])

/** `isOverInbox`: the way back leads to the inbox, not to where the person was. */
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

/** Opens the chat of a message that has just come; this phone may not know it yet. */
export async function openChatWithId(chatId: string): Promise<void> {
  const find = () => messageStore().withChatId(chatId)
  if (!find()) await lookAtNewest()
  show(find(), true)
}

/**
 * Opens the chat in which somebody has written, with the person or with one of their pages. Two chats
 * can be with the same one: then it is the unread one, or the person chooses in the inbox.
 */
export async function openChatOf(writer: { userId: string; name?: string }): Promise<void> {
  const shown = () => appNavigationRef.getCurrentRoute()?.key
  const pressedOn = shown()
  await lookAtNewest()
  // Whoever has gone on meanwhile, or pressed twice, is not called back.
  if (shown() !== pressedOn) return
  const chats = sortConversations(messageStore().getCachedConversations()).filter(
    ({ peerUserId, peerName }) =>
      peerUserId === writer.userId && (!writer.name || peerName === writer.name),
  )
  show(chats.length > 1 ? chats.find(({ unreadCount }) => unreadCount > 0) : chats[0])
}

/**
 * An inbox shows the chats of one side. Where a message has led to it that was written to another, to one
 * of the person's pages or to themselves while they act as a page, its chat opens over the inbox.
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
