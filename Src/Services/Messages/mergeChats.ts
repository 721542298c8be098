import { recordOrEmpty } from '@/Core/parsers'
import { serverMayLagBehind } from '@/Services/serverMayLagBehind'
import type { MessageStore } from './messageStore'
import type { Conversation } from './records'
import { mapServerConversation } from './serverChat'
import { trimText } from './serverMessage'

/** A logical clock: tells whether a request was made before or after a change. */
let clock = 0
const statusChanges = new WeakMap<MessageStore, Map<string, StatusChange>>()

interface StatusChange {
  changedAt: number
  /** When the server confirmed the change, by the phone's clock; `undefined` until then. */
  confirmedAt?: number
}

/** How long the server's lists may lag behind a change that it has confirmed. */
const LIST_LAG_MS = 10_000

/** Advances the logical clock. Call it before a request: the result is its `requestedAt`. */
export const tickLogicalClock = (): number => {
  clock += 1
  return clock
}

/** Call when a chat is accepted, blocked or unblocked, so that stale responses don't undo it. */
export function recordStatusChange(
  store: MessageStore,
  conversationId: string,
  confirmedAt?: number,
): void {
  const changes = statusChanges.get(store) ?? new Map<string, StatusChange>()
  statusChanges.set(
    store,
    changes.set(conversationId, { changedAt: tickLogicalClock(), confirmedAt }),
  )
}

function hasStatusChangedSince(
  store: MessageStore,
  conversationId: string,
  requestedAt: number,
): boolean {
  const { changedAt = 0, confirmedAt = 0 } = statusChanges.get(store)?.get(conversationId) ?? {}
  return changedAt > requestedAt || serverMayLagBehind(confirmedAt, LIST_LAG_MS)
}

export const pickStatusFields = ({ status, previousStatus, requestDirection }: Conversation) => ({
  status,
  previousStatus,
  requestDirection,
})

/**
 * Merges a server chat into the store and returns its conversation; `undefined` if the chat is
 * malformed. `localConversationId`: the local conversation for which the chat was requested.
 */
export function mergeServerChat(
  store: MessageStore,
  chat: unknown,
  requestedAt: number,
  localConversationId?: string,
  /** Known data about the other side, used if the conversation is not stored yet. */
  peerFields?: Partial<Conversation>,
): Conversation | undefined {
  const chatId = trimText(recordOrEmpty(chat).id)
  const byChatId = store.findByChatId(chatId)
  const byLocalConversationId =
    localConversationId === undefined ? undefined : store.getConversationById(localConversationId)
  const stored =
    byLocalConversationId ??
    byChatId ??
    findUnlinkedConversation(store, mapServerConversation(chat, store.me, peerFields)?.id)
  const mapped = mapServerConversation(chat, store.me, stored ?? peerFields)
  if (!mapped) return undefined
  // Two conversations for one chat: keep the one made here, as the user may have it open.
  if (byChatId && stored && byChatId !== stored) mergeDuplicate(store, byChatId, stored)
  const isIdTaken = !stored && store.getConversationById(mapped.id) !== undefined
  const conversation = {
    ...mapped,
    id: isIdTaken ? `${mapped.id}_${chatId}` : mapped.id,
    ...(stored && hasStatusChangedSince(store, stored.id, requestedAt) && pickStatusFields(stored)),
  }
  // The phone lacks the latest message and maybe others: the thread has to be loaded again.
  if ((conversation.lastMessagePreview?.at ?? '') > (stored?.lastMessagePreview?.at ?? ''))
    store.connectionState.loadedThreads.delete(conversation.id)
  return store.upsertConversation(stored && isEqual(stored, conversation) ? stored : conversation)
}

/**
 * Merges the server's chat for the new conversation `draft`. The user's own request stays a request
 * until it has a message, even if the server already lists it as an ordinary chat. Data about the
 * other side that the server leaves out comes from `draft`.
 */
export function mergeNewChat(
  store: MessageStore,
  chat: unknown,
  requestedAt: number,
  draft: Conversation,
): Conversation | undefined {
  const { id, isFriend, connectedAt, status, ...peerFields } = draft
  const conversation = mergeServerChat(store, chat, requestedAt, id, peerFields)
  if (!conversation || conversation.lastMessagePreview) return conversation
  const staysRequest = conversation.status === 'inbox' && draft.requestDirection === 'outgoing'
  return store.upsertConversation({
    ...conversation,
    isFriend,
    connectedAt: conversation.connectedAt ?? connectedAt,
    ...(staysRequest && { status, requestDirection: 'outgoing' }),
  })
}

function mergeDuplicate(store: MessageStore, from: Conversation, to: Conversation): void {
  for (const message of store.getCachedMessages(from.id).waiting) {
    store.dispatch(to.id, { type: 'written', message })
    store.dispatch(from.id, { type: 'withdrawn', id: message.id })
  }
  store.remove(from.id)
}

/** The conversation with this id, if it is not linked to a server chat yet. */
function findUnlinkedConversation(
  store: MessageStore,
  conversationId: string | undefined,
): Conversation | undefined {
  const conversation =
    conversationId === undefined ? undefined : store.getConversationById(conversationId)
  return conversation?.chatId === undefined ? conversation : undefined
}

/** Comparing the JSON is enough: both are plain data with the same order of fields. */
const isEqual = (a: Conversation, b: Conversation): boolean =>
  JSON.stringify(a) === JSON.stringify(b)
