import { type AnyRecord, isRecord } from '@/Core/records'
import {
  isRealtimeLost,
  onConnected,
  onEvent,
  onRealtimeChange,
} from '@/Services/Realtime/realtime'
import { maybeSyncServerChats } from './chatList'
import { isGapPossible, type MessageStore, messageStore, newConnectionState } from './messageStore'
import { sendAllWaiting } from './outbox'
import { applyRealtimePresence, clearPresence, expireAllPresence } from './presence'
import type { Conversation, ThreadMessage } from './records'
import { mapServerMessage, trimText } from './serverMessage'
import { refreshChatInBackground } from './threadPages'

/** A live message is applied at once; those that follow within this time are batched. */
const BATCH_MS = 100
let appliedAt = 0

const batch = new Map<string, ThreadMessage[]>()
let batchTimer: ReturnType<typeof setTimeout> | undefined

function scheduleBatch() {
  const wait = appliedAt + BATCH_MS - Date.now()
  // `Math.min`: the phone's clock may have been set back since `appliedAt`.
  batchTimer ??= setTimeout(applyBatch, Math.min(BATCH_MS, Math.max(0, wait)))
}

function applyBatch() {
  clearTimeout(batchTimer)
  batchTimer = undefined
  appliedAt = Date.now()
  const store = messageStore()
  const entries = [...batch]
  batch.clear()
  for (const [id, messages] of entries) {
    const conversation = store.getConversationById(id)
    if (!conversation) continue
    const unreadDelta = unreadChange(store, conversation, messages)
    const isChatAccepted = messages.some((message) => showsChatAccepted(conversation, message))
    store.dispatch(id, { type: 'live', messages, mayHaveGap: isGapPossible(store, id) })
    store.connectionState.threadsWithLiveMessages.add(id)
    if (isChatAccepted) refreshChatInBackground(store, id)
    // The conversation on the screen gets no unread count.
    if (!unreadDelta || store.visibleConversationId === id) continue
    store.change(id, (current) => ({
      ...current,
      unreadCount: Math.max(0, current.unreadCount + unreadDelta),
    }))
  }
}

const isDeleted = ({ content }: Pick<ThreadMessage, 'content'>) => content.kind === 'deleted'

/** By how much the unread count changes: new messages minus unread ones that were deleted. */
function unreadChange(
  store: MessageStore,
  { id, lastMessagePreview: latest, unreadCount }: Conversation,
  messages: ThreadMessage[],
): number {
  const received = messages.filter(({ isOwn }) => !isOwn)
  const newMessages = received.filter(
    (message) =>
      !isDeleted(message) && message.createdAt >= (latest?.at ?? '') && message.id !== latest?.id,
  )
  if (!unreadCount) return newMessages.length
  const { sent } = store.getCachedMessages(id)
  const deletedUnread = received.filter(isDeleted).filter((message) => {
    const cached = sent.find((other) => other.id === message.id)
    // Not cached, as in a chat that was never opened: only the latest message is surely unread.
    if (!cached) return latest?.id === message.id && !isDeleted(latest)
    return !cached.isRead && !isDeleted(cached)
  })
  return newMessages.length - deletedUnread.length
}

/**
 * Whether a message shows that its chat was accepted or unblocked elsewhere: until then a request
 * has only its first message, and a blocked chat gets none.
 */
function showsChatAccepted(
  { status, requestDirection, lastMessagePreview: latest }: Conversation,
  message: ThreadMessage,
): boolean {
  if (status === 'inbox' || isDeleted(message)) return false
  const isByRequester = message.isOwn === (requestDirection === 'outgoing')
  return (
    status === 'blocked' || !isByRequester || (latest !== undefined && latest.id !== message.id)
  )
}

const conversationOfEvent = (store: MessageStore, event: AnyRecord) =>
  store.findByChatId(trimText(event.chatId))

function applyRealtimeIncomingMessage(event: unknown) {
  if (!isRecord(event)) return
  const store = messageStore()
  const conversation = conversationOfEvent(store, event)
  // An unknown chat: reload the chat list, which includes it.
  if (!conversation) return void maybeSyncServerChats({ force: true })
  const message = mapServerMessage(event, conversation, store.me)
  if (!message) return
  const { id } = conversation
  // The same message can arrive twice: through the chat's room and through the user's.
  const others = batch.get(id)?.filter((other) => other.id !== message.id) ?? []
  // Received messages start as unread: `isRead` may be the sender's, as both get the same event.
  batch.set(id, [...others, { ...message, isRead: message.isOwn && message.isRead }])
  scheduleBatch()
}

/** Whether a user is surely on the other side, and not a co-manager of the viewer's page. */
function isPeer({ senderPageId, peerUserId }: Conversation, userId: string, me: string) {
  return userId !== '' && userId !== me && (senderPageId === undefined || userId === peerUserId)
}

function onReceipt(event: unknown, type: 'readByPeer' | 'delivered', userIdField: string) {
  if (!isRecord(event)) return
  const store = messageStore()
  const conversation = conversationOfEvent(store, event)
  if (!conversation || !isPeer(conversation, trimText(event[userIdField]), store.me)) return
  // The receipt may be for a message in the current batch: apply the batch first.
  if (batchTimer) applyBatch()
  store.dispatch(conversation.id, { type, id: trimText(event.messageId) || undefined })
  // A message request is marked as read only once it is accepted: reload its status.
  if (type === 'readByPeer' && conversation.status === 'requested')
    refreshChatInBackground(store, conversation.id)
}

/**
 * Clears the unread count of a personal chat that the user has read on another phone. `readHere`
 * marks the received messages as read, as if that had happened on this one.
 */
function onReadElsewhere(event: unknown) {
  if (!isRecord(event)) return
  const store = messageStore()
  const conversation = conversationOfEvent(store, event)
  const isByMe =
    conversation?.senderPageId === undefined && trimText(event.readByUserId) === store.me
  if (!conversation || !isByMe) return
  if (batchTimer) applyBatch()
  if (conversation.status !== 'inbox') refreshChatInBackground(store, conversation.id)
  store.dispatch(conversation.id, { type: 'readHere' })
  store.change(conversation.id, (current) =>
    current.unreadCount
      ? { ...current, unreadCount: 0, readUpTo: current.lastMessagePreview?.at }
      : current,
  )
}

/** Applies live events to the stored chats, whatever screen is open. */
export function startLiveMessages(): () => void {
  let hasMissedEvents = false
  const unsubscribers = [
    onEvent('new_message', applyRealtimeIncomingMessage),
    onEvent('message_deleted', applyRealtimeIncomingMessage),
    onEvent('messages_read', (event) => onReceipt(event, 'readByPeer', 'readByUserId')),
    onEvent('messages_read', onReadElsewhere),
    onEvent('message_delivered', (event) => onReceipt(event, 'delivered', 'deliveredToUserId')),
    onEvent('presence_changed', applyRealtimePresence),
    onRealtimeChange(() => {
      // Only when the connection is lost, not when it is back.
      if (!isRealtimeLost()) return
      hasMissedEvents = true
      expireAllPresence()
    }),
    onConnected(() => {
      messageStore().connectionState = newConnectionState()
      void maybeSyncServerChats({ force: hasMissedEvents })
      hasMissedEvents = false
      void sendAllWaiting()
    }),
  ]
  return () => {
    for (const unsubscribe of unsubscribers) unsubscribe()
    clearTimeout(batchTimer)
    batchTimer = undefined
    batch.clear()
    clearPresence()
  }
}
