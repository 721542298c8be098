import { createOrGetChat, fetchChatMessages } from './chatCalls'
import { type MessageStore, messageStore } from './messageStore'
import type { MessagePlace, ThreadMessage } from './records'
import { messagesOf } from './serverMessage'
import { now, takeNewChat } from './takeChats'
import { sortMessagesDesc } from './threadMerge'

const PAGE = 20
/** Enough to see whether anything is new where a page is there already. */
const FEW = 5

const noConversation = () => new Error('This conversation is not on this phone.')

const underWay = new WeakMap<MessageStore, Map<string, Promise<unknown>>>()

/** Those who ask for the same at the same time share one answer. */
function shared<T>(store: MessageStore, what: string, start: () => Promise<T>): Promise<T> {
  const ofStore = underWay.get(store) ?? new Map<string, Promise<unknown>>()
  underWay.set(store, ofStore)
  const running = ofStore.get(what)
  if (running) return running as Promise<T>
  const started = start().finally(() => ofStore.delete(what))
  ofStore.set(what, started)
  return started
}

/** The server's chat of a conversation, made when it has none yet. */
export async function chatIdOf(store: MessageStore, id: string): Promise<string> {
  const conversation = store.getConversationById(id)
  if (!conversation) throw noConversation()
  if (conversation.chatId) return conversation.chatId
  await shared(store, `chat ${id}`, () => refreshChat(store, id))
  const chatId = store.getConversationById(id)?.chatId
  if (!chatId) throw new Error('The server has made no chat.')
  return chatId
}

/** Asks how the chat stands now, as while a request waits. */
export async function refreshChat(store: MessageStore, id: string): Promise<void> {
  const conversation = store.getConversationById(id)
  if (!conversation) throw noConversation()
  const askedAt = now()
  const chat = await createOrGetChat(conversation.peerUserId, conversation)
  takeNewChat(store, chat, askedAt, conversation)
}

export interface MessageThreadPage {
  rows: ThreadMessage[]
  hasMore: boolean
}

/** The newest messages. Whatever waits here and is among them has arrived. */
export function loadNewestMessages(store: MessageStore, id: string): Promise<MessageThreadPage> {
  return shared(store, `newest ${id}`, async () => {
    const chatId = await chatIdOf(store, id)
    const known = store.getCachedMessages(id)
    const { loaded } = store.connection
    const load = async (limit: number) => {
      const { messages, hasMore } = await fetchChatMessages(chatId, { limit })
      const side = store.getConversationById(id)
      if (!side) throw noConversation()
      return { messages: messagesOf(messages, side, store.me), hasMore }
    }
    const isKnown = ({ messages }: { messages: ThreadMessage[] }) =>
      known.sent.some((message) => message.id === messages.at(-1)?.id)
    const few = known.sent.length < PAGE ? undefined : await load(FEW)
    const page = few && isKnown(few) ? few : await load(PAGE)
    store.tell(id, { type: 'newestPage', ...page, known })
    loaded.add(id)
    const { sent, hasEarlier } = store.getCachedMessages(id)
    return { rows: [...sent], hasMore: hasEarlier }
  })
}

/** The newest messages as of now: a page that is under way already may know less. */
export async function loadNewestMessagesAgain(store: MessageStore, id: string): Promise<void> {
  await underWay
    .get(store)
    ?.get(`newest ${id}`)
    ?.catch(() => {})
  await loadNewestMessages(store, id)
}

/** Many others may have come since an attempt: what became of it lies below them. */
const MOST_PAGES_BACK = 10

export async function loadBackTo(
  store: MessageStore,
  id: string,
  place?: MessagePlace,
): Promise<void> {
  for (let page = 0; place && page < MOST_PAGES_BACK; page += 1) {
    const { sent, hasEarlier } = store.getCachedMessages(id)
    const oldest = sent.at(-1)
    if (!hasEarlier || !oldest || sortMessagesDesc(oldest, place) >= 0) return
    await loadEarlierMessages(id)
  }
}

/** The messages before the oldest one that is here. */
export function loadEarlierMessages(id: string): Promise<MessageThreadPage> {
  const store = messageStore()
  return shared(store, `earlier ${id}`, async () => {
    const chatId = await chatIdOf(store, id)
    const oldest = store.getCachedMessages(id).sent.at(-1)
    if (!oldest) return loadNewestMessages(store, id)
    const page = await fetchChatMessages(chatId, {
      limit: 2 * PAGE,
      before: oldest.id,
    })
    const side = store.getConversationById(id)
    if (!side) throw noConversation()
    const messages = messagesOf(page.messages, side, store.me)
    // A page without anything usable would be asked for again and again.
    const hasMore = page.hasMore && messages.length > 0
    store.tell(id, { type: 'olderPage', before: oldest.id, messages, hasMore })
    return { rows: messages, hasMore: store.getCachedMessages(id).hasEarlier }
  })
}
