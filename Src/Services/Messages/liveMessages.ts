import { type AnyRecord, isRecord } from '@/Core/records'
import { isRealtimeAway, onConnected, onEvent, onRealtimeAway } from '@/Services/Realtime/realtime'
import { maybeSyncServerChats } from './chatList'
import { isAfterBreak, type MessageStore, messageStore, newConnection } from './messageStore'
import { sendAllWaiting } from './outbox'
import { applyRealtimePresence, forgetPresence, loseSight } from './presence'
import type { Conversation, ThreadMessage } from './records'
import { idIn, mapServerMessage } from './serverMessage'
import { askHowItStands } from './threadPages'

/** A message shows at once. Those that follow close behind it come together. */
const TOGETHER_MS = 100
let appliedAt = 0

const gathered = new Map<string, ThreadMessage[]>()
let timer: ReturnType<typeof setTimeout> | undefined

function applySoon() {
  const wait = appliedAt + TOGETHER_MS - Date.now()
  // The phone's clock may have been put back since.
  timer ??= setTimeout(apply, Math.min(TOGETHER_MS, Math.max(0, wait)))
}

function apply() {
  clearTimeout(timer)
  timer = undefined
  appliedAt = Date.now()
  const store = messageStore()
  const arrived = [...gathered]
  gathered.clear()
  for (const [id, messages] of arrived) {
    const conversation = store.getConversationById(id)
    if (!conversation) continue
    const change = unreadChange(store, conversation, messages)
    const isAnswered = messages.some((message) => showsAnswer(conversation, message))
    store.dispatch(id, { type: 'live', messages, afterBreak: isAfterBreak(store, id) })
    store.connection.heard.add(id)
    if (isAnswered) askHowItStands(store, id)
    // What somebody is looking at is never unread.
    if (!change || store.watched === id) continue
    store.change(id, (current) => ({
      ...current,
      unreadCount: Math.max(0, current.unreadCount + change),
    }))
  }
}

const isDeleted = ({ content }: Pick<ThreadMessage, 'content'>) => content.kind === 'deleted'

/** How many are unread that nobody has counted yet, less those whose writer has taken them back. */
function unreadChange(
  store: MessageStore,
  { id, lastMessagePreview: latest, unreadCount }: Conversation,
  messages: ThreadMessage[],
): number {
  const received = messages.filter(({ isOwn }) => !isOwn)
  const fresh = received.filter(
    (message) =>
      !isDeleted(message) && message.createdAt >= (latest?.at ?? '') && message.id !== latest?.id,
  )
  if (!unreadCount) return fresh.length
  const { sent } = store.getCachedMessages(id)
  const takenBack = received.filter(isDeleted).filter((message) => {
    const held = sent.find((other) => other.id === message.id)
    // Of a chat that nobody has opened this phone may know the latest one alone.
    if (!held) return latest?.id === message.id && !isDeleted(latest)
    return !held.isRead && !isDeleted(held)
  })
  return fresh.length - takenBack.length
}

/**
 * Whether this tells that a chat which is a request here, or blocked, is an ordinary one by now: before
 * that only the message that asks is written.
 */
function showsAnswer(
  { status, requestDirection, lastMessagePreview: latest }: Conversation,
  message: ThreadMessage,
): boolean {
  if (status === 'inbox' || isDeleted(message)) return false
  const asks = message.isOwn === (requestDirection === 'outgoing')
  return status === 'blocked' || !asks || (latest !== undefined && latest.id !== message.id)
}

const conversationOfEvent = (store: MessageStore, event: AnyRecord) =>
  store.withChatId(idIn(event.chatId))

function applyRealtimeIncomingMessage(event: unknown) {
  if (!isRecord(event)) return
  const store = messageStore()
  const conversation = conversationOfEvent(store, event)
  // A chat that this phone has not heard of: the list tells what it is.
  if (!conversation) return void maybeSyncServerChats({ force: true })
  const message = mapServerMessage(event, conversation, store.me)
  if (!message) return
  const { id } = conversation
  // The same one comes through the chat's room and through the person's.
  const others = gathered.get(id)?.filter((other) => other.id !== message.id) ?? []
  // The event is one for both sides, so it can't say who has read it.
  gathered.set(id, [...others, { ...message, isRead: message.isOwn && message.isRead }])
  applySoon()
}

/** Somebody of the other side, where several may read for a page. */
function isPeer({ senderPageId, peerUserId }: Conversation, userId: string, me: string) {
  return userId !== '' && userId !== me && (senderPageId === undefined || userId === peerUserId)
}

function onReceipt(event: unknown, type: 'readByPeer' | 'delivered', by: string) {
  if (!isRecord(event)) return
  const store = messageStore()
  const conversation = conversationOfEvent(store, event)
  if (!conversation || !isPeer(conversation, idIn(event[by]), store.me)) return
  // It may speak of a message that is still being gathered.
  if (timer) apply()
  store.dispatch(conversation.id, { type, id: idIn(event.messageId) || undefined })
  // Nobody reads a request before they accept it.
  if (type === 'readByPeer' && conversation.status === 'requested')
    askHowItStands(store, conversation.id)
}

/** The person has read a chat of their own on another phone: here it is no longer new either. */
function readElsewhere(event: unknown) {
  if (!isRecord(event)) return
  const store = messageStore()
  const conversation = conversationOfEvent(store, event)
  const isOwn = conversation?.senderPageId === undefined && idIn(event.readByUserId) === store.me
  if (!conversation || !isOwn) return
  if (timer) apply()
  if (conversation.status !== 'inbox') askHowItStands(store, conversation.id)
  store.dispatch(conversation.id, { type: 'readHere' })
  store.change(conversation.id, (current) =>
    current.unreadCount
      ? { ...current, unreadCount: 0, readUpTo: current.lastMessagePreview?.at }
      : current,
  )
}

/** Keeps the stored chats up with what happens, whatever screen is open. */
export function startLiveMessages(): () => void {
  let hasMissed = false
  const ends = [
    onEvent('new_message', applyRealtimeIncomingMessage),
    onEvent('message_deleted', applyRealtimeIncomingMessage),
    onEvent('messages_read', (event) => onReceipt(event, 'readByPeer', 'readByUserId')),
    onEvent('messages_read', readElsewhere),
    onEvent('message_delivered', (event) => onReceipt(event, 'delivered', 'deliveredToUserId')),
    onEvent('presence_changed', applyRealtimePresence),
    onRealtimeAway(() => {
      if (!isRealtimeAway()) return
      hasMissed = true
      loseSight()
    }),
    onConnected(() => {
      messageStore().connection = newConnection()
      void maybeSyncServerChats({ force: hasMissed })
      hasMissed = false
      void sendAllWaiting()
    }),
  ]
  return () => {
    for (const end of ends) end()
    clearTimeout(timer)
    timer = undefined
    gathered.clear()
    forgetPresence()
  }
}
