import { useIsFocused } from '@react-navigation/native'
import { useEffect } from 'react'
import { AccessibilityInfo } from 'react-native'
import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import type { RouteParams } from '@/Core/Navigation/routes'
import { parseName, recordOrEmpty } from '@/Core/parsers'
import { type AnyRecord, isRecord } from '@/Core/records'
import { showToast } from '@/Platform/dialogs/toast'
import { appState } from '@/Platform/frame/appState'
import { closeOverlays } from '@/Platform/touch/back'
import { translator } from '@/Presentation/Translations/translator'
import { isAppLocked } from '@/Services/AppLock/appLock'
import { maybeSyncServerChats } from '@/Services/Messages/chatList'
import { readContent } from '@/Services/Messages/content'
import { messageStore } from '@/Services/Messages/messageStore'
import type { Conversation } from '@/Services/Messages/records'
import { parseSender, trimText } from '@/Services/Messages/serverMessage'
import { toRelativePreview } from './messageTexts'
import { openChatWithId } from './openChat'

/** The chats in the inbox while it is on the screen: their new messages need no notification. */
let inboxChats: readonly Conversation[] = []

export function useInboxChats(chats: readonly Conversation[]): void {
  const isFocused = useIsFocused()
  useEffect(() => {
    inboxChats = isFocused ? chats : []
    return () => {
      inboxChats = []
    }
  }, [isFocused, chats])
}

const getShownRoute = () =>
  appNavigationRef.isReady() ? appNavigationRef.getCurrentRoute() : undefined

function getOpenChat(): Conversation | undefined {
  const route = getShownRoute()
  if (route?.name !== 'MessageThreadScreen') return undefined
  const { conversationId } = route.params as RouteParams['MessageThreadScreen']
  return messageStore().getConversationById(conversationId)
}

/** Whether a matching chat is on the screen: open, or listed in the inbox. */
export function isChatOnScreen(matches: (chat: Conversation) => boolean): boolean {
  if (getShownRoute()?.name === 'MessageScreen') return inboxChats.some(matches)
  const chat = getOpenChat()
  return chat !== undefined && matches(chat)
}

/**
 * Whether the message was sent by the user, from any phone, or by one of the user's pages. If a
 * page sent it in an unknown chat, loads the chats first: only the chat tells whose page it is.
 */
export async function isOwnMessage(event: unknown): Promise<boolean> {
  if (!isRecord(event)) return false
  const store = messageStore()
  const findChat = () => store.findByChatId(String(event.chatId ?? ''))
  if (!findChat() && isRecord(event.senderPage)) await maybeSyncServerChats({ force: true })
  const chat = findChat()
  const { isOwn, senderId } = parseSender(event, chat ?? {}, store.me)
  return chat ? isOwn : senderId === store.me
}

/** The sender's name, or "New message". For a page, never the name of the person who wrote. */
function senderName({ sender, senderPage, senderPageId }: AnyRecord, chat?: Conversation) {
  const isPage = isRecord(senderPage) || trimText(senderPageId) !== ''
  const name = parseName(recordOrEmpty(isPage ? senderPage : sender).name) || chat?.peerName
  return name || translator.getT()('feed.newMessage')
}

let lastAnnouncedId: unknown

/** Lets a screen reader announce a message in the open chat, if the app is in the foreground. */
function announceToScreenReader(event: AnyRecord, chat: Conversation): void {
  // The server may send a message twice: to the chat's room and to the user's own.
  if (event.id === lastAnnouncedId || appState() !== 'active') return
  lastAnnouncedId = event.id
  const text = toRelativePreview(contentOf(event), translator.getT())
  AccessibilityInfo.announceForAccessibility(`${senderName(event, chat)}: ${text}`)
}

const contentOf = ({ content }: AnyRecord) => readContent(String(content ?? ''))

/** Shows a toast for a new message, unless its chat is on the screen: open, or in the inbox. */
export function announceMessage(event: unknown): void {
  // While the app is locked, not even the sender's name may show.
  if (!isRecord(event) || isAppLocked()) return
  const chatId = String(event.chatId ?? '')
  const openChat = getOpenChat()
  if (openChat?.chatId === chatId) return void announceToScreenReader(event, openChat)
  if (isChatOnScreen((chat) => chat.chatId === chatId)) return
  const t = translator.getT()
  const isGif = contentOf(event).kind === 'gif'
  showToast({
    title: senderName(event, messageStore().findByChatId(chatId)),
    message: t(isGif ? 'feed.sentGif' : 'feed.sentMessage'),
    onPress: () => {
      closeOverlays()
      void openChatWithId(chatId)
    },
  })
}
