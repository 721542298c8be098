import { useIsFocused } from '@react-navigation/native'
import { useEffect } from 'react'
import { AccessibilityInfo } from 'react-native'
import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import type { RouteParams } from '@/Core/Navigation/routes'
import { recordIn, shortName } from '@/Core/readers'
import { type AnyRecord, isRecord } from '@/Core/records'
import { showToast } from '@/Platform/dialogs/toast'
import { appState } from '@/Platform/frame/appState'
import { closeWhatLiesOnTop } from '@/Platform/touch/back'
import { translator } from '@/Presentation/Translations/translator'
import { isAppLocked } from '@/Services/AppLock/appLock'
import { maybeSyncServerChats } from '@/Services/Messages/chatList'
import { readContent } from '@/Services/Messages/content'
import { messageStore } from '@/Services/Messages/messageStore'
import type { Conversation } from '@/Services/Messages/records'
import { authorOf, idIn } from '@/Services/Messages/serverMessage'
import { toRelativePreview } from './messageTexts'
import { openChatWithId } from './openChat'

/** The chats in the inbox while it is on the screen: their new messages need no notification. */
let listed: readonly Conversation[] = []

export function useListedChats(chats: readonly Conversation[]): void {
  const isSeen = useIsFocused()
  useEffect(() => {
    listed = isSeen ? chats : []
    return () => {
      listed = []
    }
  }, [isSeen, chats])
}

const shownRoute = () =>
  appNavigationRef.isReady() ? appNavigationRef.getCurrentRoute() : undefined

function openChat(): Conversation | undefined {
  const route = shownRoute()
  if (route?.name !== 'MessageThreadScreen') return undefined
  const { conversationId } = route.params as RouteParams['MessageThreadScreen']
  return messageStore().getConversationById(conversationId)
}

/** Whether a matching chat is on the screen: open, or listed in the inbox. */
export function isReadingFrom(isMeant: (chat: Conversation) => boolean): boolean {
  if (shownRoute()?.name === 'MessageScreen') return listed.some(isMeant)
  const chat = openChat()
  return chat !== undefined && isMeant(chat)
}

/**
 * Whether the message was sent by the user, from any phone, or by one of the user's pages. If a
 * page sent it in an unknown chat, loads the chats first: only the chat tells whose page it is.
 */
export async function isOwnMessage(event: unknown): Promise<boolean> {
  if (!isRecord(event)) return false
  const store = messageStore()
  const find = () => store.findByChatId(String(event.chatId ?? ''))
  if (!find() && isRecord(event.senderPage)) await maybeSyncServerChats({ force: true })
  const chat = find()
  const { isOwn, senderId } = authorOf(event, chat ?? {}, store.me)
  return chat ? isOwn : senderId === store.me
}

/** The sender's name, or "New message". For a page, never the name of the person who wrote. */
function writerOf({ sender, senderPage, senderPageId }: AnyRecord, chat?: Conversation) {
  const isPage = isRecord(senderPage) || idIn(senderPageId) !== ''
  const name = shortName(recordIn(isPage ? senderPage : sender).name) || chat?.peerName
  return name || translator.texts()('feed.newMessage')
}

let saidLast: unknown

/** Lets a screen reader announce a message in the open chat, if the app is in the foreground. */
function sayAloud(event: AnyRecord, chat: Conversation): void {
  // The server may send a message twice: to the chat's room and to the user's own.
  if (event.id === saidLast || appState() !== 'active') return
  saidLast = event.id
  const text = toRelativePreview(contentOf(event), translator.texts())
  AccessibilityInfo.announceForAccessibility(`${writerOf(event, chat)}: ${text}`)
}

const contentOf = ({ content }: AnyRecord) => readContent(String(content ?? ''))

/** Shows a toast for a new message, unless its chat is on the screen: open, or in the inbox. */
export function announceMessage(event: unknown): void {
  // While the app is locked, not even the sender's name may show.
  if (!isRecord(event) || isAppLocked()) return
  const chatId = String(event.chatId ?? '')
  const open = openChat()
  if (open?.chatId === chatId) return void sayAloud(event, open)
  if (isReadingFrom((chat) => chat.chatId === chatId)) return
  const t = translator.texts()
  const isGif = contentOf(event).kind === 'gif'
  showToast({
    title: writerOf(event, messageStore().findByChatId(chatId)),
    message: t(isGif ? 'feed.sentGif' : 'feed.sentMessage'),
    onPress: () => {
      closeWhatLiesOnTop()
      void openChatWithId(chatId)
    },
  })
}
