import { fetchChats } from './chatCalls'
import { type MessageStore, messageStore } from './messageStore'
import type { Conversation, ConversationStatus } from './records'
import { now, takeChat } from './takeChats'

/** The list is asked for no more often unless somebody wants it now. */
const SYNC_PERIOD_MS = 45_000

/** One walk through a whole list: only at its end is it known which chats have gone. */
interface Walk {
  status: ConversationStatus
  began: number
  next: number
  seen: Set<string>
}
const walks = new WeakMap<MessageStore, Map<ConversationStatus, Walk>>()

const take = (store: MessageStore, chats: unknown[], askedAt: number): Conversation[] =>
  chats.flatMap((chat) => takeChat(store, chat, askedAt) ?? [])

function forgetUnlisted(store: MessageStore, { status, seen }: Walk) {
  for (const { id, chatId, status: own } of [...store.conversations()]) {
    const isGone = chatId !== undefined && own === status && !seen.has(id)
    if (isGone && !store.thread(id).waiting.length) store.remove(id)
  }
}

/** Whether these pages belong to one walk; the walk is over when a change crosses it. */
function noteWalk(
  store: MessageStore,
  status: ConversationStatus,
  page: { offset: number; next: number; rows: Conversation[]; hasMore: boolean; askedAt: number },
) {
  const ofStore = walks.get(store) ?? new Map<ConversationStatus, Walk>()
  walks.set(store, ofStore)
  const former = ofStore.get(status)
  const walk =
    page.offset === 0
      ? { status, began: page.askedAt, next: 0, seen: new Set<string>() }
      : former?.next === page.offset
        ? former
        : undefined
  if (!walk) return void ofStore.delete(status)
  for (const { id } of page.rows) walk.seen.add(id)
  walk.next = page.next
  ofStore.set(status, walk)
  if (!page.hasMore) forgetUnlisted(store, walk)
}

export interface ConversationPage {
  rows: Conversation[]
  /** How many entries the server has sent. */
  received: number
  hasMore: boolean
  /** How many chats are blocked, whatever the list. */
  blocked?: number
}

/**
 * The next conversations of a status that `isWanted` keeps. The server mixes those of the person
 * with those of pages, so it is asked on until one is found or there are no more.
 */
export async function loadConversations(
  status: ConversationStatus,
  offset: number,
  limit: number,
  isWanted: (conversation: Conversation) => boolean,
): Promise<ConversationPage> {
  const store = messageStore()
  const rows: Conversation[] = []
  let next = offset
  let hasMore = true
  let blocked: number | undefined
  while (hasMore && !rows.length) {
    const askedAt = now()
    const page = await fetchChats({ offset: next, limit, status })
    const taken = take(store, page.chats, askedAt)
    hasMore = page.hasMore && page.nextOffset > next
    noteWalk(store, status, { offset: next, next: page.nextOffset, rows: taken, hasMore, askedAt })
    next = page.nextOffset
    blocked = page.counts.blocked
    rows.push(...taken.filter(isWanted))
  }
  return { rows, received: next - offset, hasMore, blocked }
}

const syncedAt = new WeakMap<MessageStore, number>()

/** Brings the latest chats up to date. It never fails: what is stored serves until the next time. */
export async function syncChats({ force = false } = {}): Promise<void> {
  const store = messageStore()
  const last = syncedAt.get(store) ?? 0
  if (!store.me || (!force && Date.now() - last < SYNC_PERIOD_MS)) return
  syncedAt.set(store, Date.now())
  const askedAt = now()
  try {
    take(store, (await fetchChats()).chats, askedAt)
  } catch (error) {
    syncedAt.delete(store)
    console.warn('Loading the latest chats failed:', error)
  }
}
