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

/** The chats of the inbox that the person looks at: what is written there shows by itself. */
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

/** Whether the person has such a chat before them, open or in their inbox. */
export function isReadingFrom(isMeant: (chat: Conversation) => boolean): boolean {
  if (shownRoute()?.name === 'MessageScreen') return listed.some(isMeant)
  const chat = openChat()
  return chat !== undefined && isMeant(chat)
}

/**
 * Whether the person's own side has written it: they on another of their phones, or somebody else who
 * answers for their page. Whose page it is only the chat tells, so a new one is waited for.
 */
export async function isOwnMessage(event: unknown): Promise<boolean> {
  if (!isRecord(event)) return false
  const store = messageStore()
  const find = () => store.withChatId(String(event.chatId ?? ''))
  if (!find() && isRecord(event.senderPage)) await maybeSyncServerChats({ force: true })
  const chat = find()
  const { isOwn, senderId } = authorOf(event, chat ?? {}, store.me)
  return chat ? isOwn : senderId === store.me
}

/** Who answers for a page is nobody's business. */
function writerOf({ sender, senderPage, senderPageId }: AnyRecord, chat?: Conversation) {
  const isPage = isRecord(senderPage) || idIn(senderPageId) !== ''
  const name = shortName(recordIn(isPage ? senderPage : sender).name) || chat?.peerName
  return name || translator.texts()('feed.newMessage')
}

let saidLast: unknown

/** For whoever has the screen read out. A chat stays open on a phone that was put away. */
function sayAloud(event: AnyRecord, chat: Conversation): void {
  // It comes through the chat's room and through the person's.
  if (event.id === saidLast || appState() !== 'active') return
  saidLast = event.id
  const text = toRelativePreview(contentOf(event), translator.texts())
  AccessibilityInfo.announceForAccessibility(`${writerOf(event, chat)}: ${text}`)
}

const contentOf = ({ content }: AnyRecord) => readContent(String(content ?? ''))

/** Says who has written, over whatever screen is open, unless the person sees the message anyway. */
export function announceMessage(event: unknown): void {
  // Names are private too.
  if (!isRecord(event) || isAppLocked()) return
  const chatId = String(event.chatId ?? '')
  const open = openChat()
  if (open?.chatId === chatId) return void sayAloud(event, open)
  if (isReadingFrom((chat) => chat.chatId === chatId)) return
  const t = translator.texts()
  const isGif = contentOf(event).kind === 'gif'
  showToast({
    title: writerOf(event, messageStore().withChatId(chatId)),
    message: t(isGif ? 'feed.sentGif' : 'feed.sentMessage'),
    onPress: () => {
      closeWhatLiesOnTop()
      void openChatWithId(chatId)
    },
  })
}
