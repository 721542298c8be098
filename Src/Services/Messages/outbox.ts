import { extractApiErrorMessage, isRefusal, RequestError, serverNow } from '@/Core/Network'
import { recordIn } from '@/Core/readers'
import { fileInfo } from '@/Platform/files/files'
import type { FilePart } from '@/Platform/files/files.types'
import { acceptChatRequest, sendChatMessage, uploadChatMedia } from './chatCalls'
import { getMessageContentForSync } from './content'
import { type MessageStore, messageStore } from './messageStore'
import type { MessageContent, WaitingMessage } from './records'
import { ownCopy, writtenAt } from './serverMessage'
import { isSetAside } from './threadEvents'
import {
  askHowItStands,
  chatIdOf,
  loadBackTo,
  loadNewestMessagesAgain,
  refreshChat,
} from './threadPages'
import { mayGoOut, writePermission } from './whoMayWrite'

/** After trouble with the server. A network that comes back is heard of at once. */
const RETRY_MS = 30_000
/** The status for a file that is no longer on the phone: a refusal without a reason. */
const PHOTO_GONE = 410

interface Outbox {
  runs: Map<string, Promise<void>>
  retries: Map<string, ReturnType<typeof setTimeout>>
}
const outboxes = new WeakMap<MessageStore, Outbox>()

function outboxOf(store: MessageStore): Outbox {
  const outbox = outboxes.get(store) ?? { runs: new Map(), retries: new Map() }
  outboxes.set(store, outbox)
  return outbox
}

/** The sending that is under way in a conversation. */
export const sendingIn = (store: MessageStore, id: string): Promise<void> | undefined =>
  outboxOf(store).runs.get(id)

/** Sends what waits in a conversation, in the order of writing and one message at a time. */
export function flushPendingMessagesForConversation(
  store: MessageStore,
  id: string,
): Promise<void> {
  const { runs, retries } = outboxOf(store)
  const running = runs.get(id)
  if (running) return running
  clearTimeout(retries.get(id))
  const run = async () => {
    await null // So that the run is known before it can end.
    try {
      const tried = new Set<string>()
      let next = nextToSend(store, id, tried)
      while (next && (await sendOne(store, id, next)))
        next = nextToSend(store, id, tried.add(next.id))
    } finally {
      // At once: what is written from here on begins a run of its own.
      runs.delete(id)
    }
  }
  const started = run()
  runs.set(id, started)
  return started
}

function nextToSend(
  store: MessageStore,
  id: string,
  tried: ReadonlySet<string>,
): WaitingMessage | undefined {
  if (store.hasEnded() || !isOpen(store, id)) return undefined
  return store
    .getCachedMessages(id)
    .waiting.find(
      (message) => message.delivery !== 'sent' && !isSetAside(message) && !tried.has(message.id),
    )
}

function isOpen(store: MessageStore, id: string): boolean {
  const conversation = store.getConversationById(id)
  return conversation !== undefined && mayGoOut(conversation, store.getCachedMessages(id))
}

/** Lets the other side in who has opened this chat as a request and written nothing. */
async function acceptByWriting(store: MessageStore, id: string, chatId: string): Promise<void> {
  const { status, requestDirection } = store.getConversationById(id) ?? {}
  if (status !== 'requested' || requestDirection !== 'incoming') return
  await acceptChatRequest(chatId).catch((error) => {
    // Another phone may have been faster: how the chat stands now tells.
    if (!isRefusal(error)) throw error
  })
  await refreshChat(store, id)
}

/** A chat that was blocked on another phone says so to whoever writes into it. */
const tellsOfStanding = ({ statusCode, message }: RequestError): boolean =>
  statusCode === 403 || /block/i.test(message)

/**
 * Whether the next one may go: after a refusal it may, also past a photo that the server cannot take
 * now, but not without a connection.
 */
async function sendOne(store: MessageStore, id: string, first: WaitingMessage): Promise<boolean> {
  const own = () => store.getCachedMessages(id).waiting.find((message) => message.id === first.id)
  let message = first
  try {
    const chatId = await chatIdOf(store, id)
    // The answer to an earlier attempt may have got lost, but not the message.
    if (message.sentAfter !== undefined || !store.connection.loaded.has(id)) {
      await loadNewestMessagesAgain(store, id)
      if (own()?.sentAfter) await loadBackTo(store, id, own()?.sentAfter)
    }
    // The other side may have written meanwhile, and waits to be let in.
    if (!isOpen(store, id)) return true
    await acceptByWriting(store, id, chatId)
    if (own()?.file) await upload(store, id, own())
    const current = own()
    if (!current || store.hasEnded()) return true
    store.dispatch(id, { type: 'trying', id: first.id })
    message = own() ?? current
    const answer = await sendChatMessage(chatId, getMessageContentForSync(message.content), message)
    const side = store.getConversationById(id)
    // With the phone's time it would stand in the wrong place, and the next one might go out twice.
    const isPlaced = writtenAt(recordIn(answer)) !== undefined
    const copy = side && isPlaced ? ownCopy(answer, message, side, store.me) : undefined
    store.dispatch(id, { type: 'answered', message, copy })
    return true
  } catch (error) {
    if (store.hasEnded()) return false
    console.warn('Sending a message failed:', error)
    if (isRefusal(error)) {
      store.dispatch(id, {
        type: 'refused',
        message: own() ?? message,
        reason: error.statusCode === PHOTO_GONE ? '' : extractApiErrorMessage(error),
      })
      if (tellsOfStanding(error)) askHowItStands(store, id)
      return true
    }
    // Without a connection there was nobody to have trouble with it.
    const isOffline = !(error instanceof RequestError && error.statusCode !== undefined)
    store.dispatch(id, { type: 'unanswered', id: first.id, isOffline })
    const retry = () => void flushPendingMessagesForConversation(store, id)
    outboxOf(store).retries.set(id, setTimeout(retry, RETRY_MS))
    const failed = own()
    return !isOffline && failed !== undefined && (isSetAside(failed) || Boolean(failed.file))
  }
}

async function upload(store: MessageStore, id: string, message: WaitingMessage | undefined) {
  if (!message?.file) return
  if (!(await fileInfo(message.file.uri))) throw new RequestError('', PHOTO_GONE)
  if (store.hasEnded()) return
  const url = await uploadChatMedia(message.file)
  store.dispatch(id, { type: 'uploaded', id: message.id, url })
}

/** Sends what waits anywhere, as after a time without a connection. */
export async function sendAllWaiting(): Promise<void> {
  const store = messageStore()
  await Promise.all(
    store.waitingIn().map((id) => {
      store.dispatch(id, { type: 'freshStart' })
      return flushPendingMessagesForConversation(store, id)
    }),
  )
}

interface NewMessage {
  conversationId: string
  content: MessageContent
  /** The photo that the content shows, to be uploaded. */
  file?: FilePart
}

let count = 0

/**
 * Puts a message into its conversation. From here on it is safe: it shows at once, survives the end
 * of the app, and goes out, once, as soon as it can.
 */
export function sendMessageInConversation({ conversationId, content, file }: NewMessage): void {
  const store = messageStore()
  const conversation = store.getConversationById(conversationId)
  if (!conversation) throw new Error('This conversation is not on this phone.')
  if (writePermission(conversation, store.getCachedMessages(conversationId)) === 'nothingYet')
    throw new Error('The request waits for an answer.')
  count += 1
  const id = `own_${Date.now().toString(36)}_${count}`
  store.dispatch(conversationId, {
    type: 'written',
    message: {
      id,
      key: id,
      content,
      file,
      localUrl: file?.uri,
      senderId: store.me,
      senderPageId: conversation.senderPageId,
      isOwn: true,
      createdAt: new Date(serverNow()).toISOString(),
      isRead: false,
      delivery: 'pending',
    },
  })
  void flushPendingMessagesForConversation(store, conversationId)
}
