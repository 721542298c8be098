import { type AnyRecord, isRecord } from '@/Core/records'
import { isRealtimeAway, onConnected, onEvent, onRealtimeAway } from '@/Services/Realtime/realtime'
import { maybeSyncServerChats } from './chatList'
import { isAfterBreak, type MessageStore, messageStore, newConnection } from './messageStore'
import { sendAllWaiting } from './outbox'
import { applyRealtimePresence, forgetPresence, loseSight } from './presence'
import type { Conversation, ThreadMessage } from './records'
import { idIn, mapServerMessage } from './serverMessage'

/** A message shows at once. Those that follow close behind it come together. */
const TOGETHER_MS = 100
let appliedAt = 0

const gathered = new Map<string, ThreadMessage[]>()
let timer: ReturnType<typeof setTimeout> | undefined

function applySoon() {
  timer ??= setTimeout(apply, Math.max(0, appliedAt + TOGETHER_MS - Date.now()))
}

function apply() {
  clearTimeout(timer)
  timer = undefined
  appliedAt = Date.now()
  const store = messageStore()
  const arrived = [...gathered]
  gathered.clear()
  for (const [id, messages] of arrived) {
    const fresh = countNew(store.getConversationById(id), messages)
    store.tell(id, { type: 'live', messages, afterBreak: isAfterBreak(store, id) })
    store.connection.heard.add(id)
    if (!fresh) continue
    // Whoever answers has accepted the request.
    if (store.getConversationById(id)?.requestDirection === 'outgoing')
      void maybeSyncServerChats({ force: true })
    // What somebody is looking at is never unread.
    if (store.watched !== id) {
      store.change(id, (current) => ({ ...current, unreadCount: current.unreadCount + fresh }))
    }
  }
}

/** Those that nobody has counted yet: received, not deleted, and later than the latest one known. */
function countNew(conversation: Conversation | undefined, messages: ThreadMessage[]): number {
  const { at = '', id = '' } = conversation?.lastMessagePreview ?? {}
  return messages.filter(
    ({ isOwn, content, createdAt, id: own }) =>
      !isOwn && content.kind !== 'deleted' && createdAt >= at && own !== id,
  ).length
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
  gathered.set(id, [...others, message])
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
  store.tell(conversation.id, { type, id: idIn(event.messageId) || undefined })
}

/** The person has read a chat of their own on another phone: here it is no longer new either. */
function readElsewhere(event: unknown) {
  if (!isRecord(event)) return
  const store = messageStore()
  const conversation = conversationOfEvent(store, event)
  const isOwn = conversation?.senderPageId === undefined && idIn(event.readByUserId) === store.me
  if (!conversation || !isOwn) return
  if (timer) apply()
  store.tell(conversation.id, { type: 'readHere' })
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
