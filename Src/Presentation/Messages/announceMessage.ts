import { useIsFocused } from '@react-navigation/native'
import { useEffect } from 'react'
import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import type { RouteParams } from '@/Core/Navigation/routes'
import { recordIn, shortName } from '@/Core/readers'
import { isRecord } from '@/Core/records'
import { showToast } from '@/Platform/dialogs/toast'
import { closeWhatLiesOnTop } from '@/Platform/touch/back'
import { translator } from '@/Presentation/Translations/translator'
import { isAppLocked } from '@/Services/AppLock/appLock'
import { maybeSyncServerChats } from '@/Services/Messages/chatList'
import { readContent } from '@/Services/Messages/content'
import { messageStore } from '@/Services/Messages/messageStore'
import type { Conversation } from '@/Services/Messages/records'
import { authorOf } from '@/Services/Messages/serverMessage'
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

/** Whether the person has such a chat before them, open or in their inbox. */
export function isReadingFrom(isMeant: (chat: Conversation) => boolean): boolean {
  const route = appNavigationRef.isReady() ? appNavigationRef.getCurrentRoute() : undefined
  if (route?.name === 'MessageScreen') return listed.some(isMeant)
  if (route?.name !== 'MessageThreadScreen') return false
  const { conversationId } = route.params as RouteParams['MessageThreadScreen']
  const chat = messageStore().getConversationById(conversationId)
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
  return chat ? authorOf(event, chat, store.me).isOwn : event.senderId === store.me
}

/** Says who has written, over whatever screen is open, unless the person sees the message anyway. */
export function announceMessage(event: unknown): void {
  // Names are private too.
  if (!isRecord(event) || isAppLocked()) return
  const chatId = String(event.chatId ?? '')
  if (isReadingFrom((chat) => chat.chatId === chatId)) return
  const t = translator.texts()
  // Who answers for a page is nobody's business.
  const [name] = [event.senderPage, event.sender].flatMap(
    (from) => shortName(recordIn(from).name) || [],
  )
  const isGif = readContent(String(event.content ?? '')).kind === 'gif'
  showToast({
    title: name ?? t('feed.newMessage'),
    message: t(isGif ? 'feed.sentGif' : 'feed.sentMessage'),
    onPress: () => {
      closeWhatLiesOnTop()
      void openChatWithId(chatId)
    },
  })
}
