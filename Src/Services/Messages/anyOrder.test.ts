import { FetchClient, RequestError } from '@/Core/Network'
import { runSignOutTasks } from '@/Core/Session/sessionTasks'
import { clearSessionCaches } from '@/Core/Storage/caches/cacheStorage'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import { getMessageContentForSync } from './content'
import { mergeServerChat, tickLogicalClock } from './mergeChats'
import { isGapPossible, messageStore, newConnectionState } from './messageStore'
import { sendAllWaiting, sendMessageInConversation } from './outbox'
import { mapServerMessage } from './serverMessage'
import { shownMessages } from './threadMerge'
import { loadEarlierMessages, loadNewestMessages } from './threadPages'

// The messages are recent, as older ones cannot be edited or deleted any more.
const START = Date.now()
const HOUR_MS = 60 * 60 * 1000

const RUNS = 200
const STEPS = 160

interface ServerMessage {
  id: string
  content: string
  senderId: string
  createdAt: string
  editedAt?: string
  deletedAt?: string
}

/** Random numbers from a seed, so that a failing run can be repeated. */
function dice(seed: number) {
  let state = seed * 7919
  return (sides: number) => {
    state = (state * 1103515245 + 12345) % 2 ** 31
    return Math.floor((state / 2 ** 31) * sides)
  }
}

const wait = async (turns: number) => {
  for (let turn = 0; turn < turns; turn++) await null
}

/** A fake server behind a slow network that loses requests and responses, or is offline. */
function createServer(roll: (sides: number) => number) {
  const messages: ServerMessage[] = []
  const network = { isReliable: false, isOnline: true, phone: 0, events: [] as unknown[] }
  const transmit = async () => {
    const { phone } = network
    await wait(network.isReliable ? 1 : roll(400))
    if (!network.isOnline || phone !== network.phone) throw new Error('Network request failed')
    if (!network.isReliable && roll(12) === 0) throw new RequestError('Late.', 504)
  }
  const write = (content: string, senderId: string) => {
    const createdAt = new Date(START + 500 * messages.length).toISOString()
    const message = { id: String(100 + messages.length), content, senderId, createdAt }
    messages.push(message)
    if (network.isOnline) network.events.push(message)
    return message
  }
  jest.spyOn(FetchClient, 'get').mockImplementation(async (url) => {
    await transmit()
    const before = /before=(\d+)/.exec(url)?.[1]
    const end = before ? messages.findIndex(({ id }) => id === before) : messages.length
    const from = Math.max(0, end - Number(/limit=(\d+)/.exec(url)?.[1]))
    const page = messages
      .slice(from, end)
      .reverse()
      .map((message) => ({ ...message }))
    await transmit()
    return { responseObject: { messages: page, pagination: { hasMore: from > 0 } } } as never
  })
  jest.spyOn(FetchClient, 'post').mockImplementation(async (_, body) => {
    await transmit()
    const message = write((body as { content: string }).content, 'u-me')
    await transmit()
    return { responseObject: message } as never
  })
  return { messages, network, write }
}

const chat = { id: 71, userA: { user_id: 'u-arif' }, userB: { user_id: 'u-me' } }

async function openApp(): Promise<string> {
  await runSignOutTasks('clear', { token: null, user: null })
  return mergeServerChat(messageStore(), chat, tickLogicalClock())?.id ?? ''
}

async function runSession(seed: number) {
  const roll = dice(seed)
  const { messages, network, write } = createServer(roll)
  await runSignOutTasks('send', { token: null, user: null })
  clearSessionCaches()
  const id = await openApp()
  const written: string[] = []
  const receiveEvent = () => {
    const store = messageStore()
    const conversation = store.getConversationById(id)
    const message = conversation && mapServerMessage(network.events.shift(), conversation, store.me)
    const mayHaveGap = isGapPossible(store, id)
    if (message) store.dispatch(id, { type: 'live', messages: [message], mayHaveGap })
    store.connectionState.threadsWithLiveMessages.add(id)
  }
  const connect = () => {
    network.isOnline = true
    messageStore().connectionState = newConnectionState()
    return sendAllWaiting()
  }
  const steps = [
    () => {
      // A third of the messages say "ok": the app must not mistake them for duplicates.
      const text = roll(3) ? `${written.length}` : 'ok'
      written.push(text)
      sendMessageInConversation({ conversationId: id, content: { kind: 'text', text } })
    },
    () => void write('ok', 'u-arif'),
    () => {
      // Deletes or edits a message without a live event.
      const message = messages[roll(messages.length || 1)]
      if (message?.senderId !== 'u-arif' || message.deletedAt) return
      const time = new Date(START + HOUR_MS + 500 * roll(1000)).toISOString()
      if (roll(2)) Object.assign(message, { content: '', deletedAt: time })
      else Object.assign(message, { content: `not ${message.id}`, editedAt: time })
    },
    () => void loadNewestMessages(messageStore(), id).catch(() => {}),
    () => void loadEarlierMessages(id).catch(() => {}),
    () => {
      if (network.isOnline) network.isOnline = false
      else void connect()
    },
    async () => {
      if (roll(4)) return
      network.phone += 1
      await openApp()
    },
    () => wait(roll(200)),
  ]
  for (let step = 0; step < STEPS; step++) {
    await steps[roll(steps.length)]?.()
    while (network.events.length && roll(3)) receiveEvent()
  }

  network.isReliable = true
  await wait(500)
  await connect()
  await sendAllWaiting()
  while (network.events.length) receiveEvent()
  await loadNewestMessages(messageStore(), id)
  while (messageStore().getCachedMessages(id).hasEarlier) await loadEarlierMessages(id)
  const shown = shownMessages(messageStore().getCachedMessages(id)).toReversed()
  return {
    written,
    sent: messages.filter(({ senderId }) => senderId === 'u-me').map(({ content }) => content),
    there: messages.map((message) => `${message.id} ${message.content}`),
    shown: shown.map((message) => `${message.id} ${getMessageContentForSync(message.content)}`),
  }
}

test('with random delays and lost responses, each message is sent once, in order, and all are shown', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {})
  Store.dispatch(updateUser({ token: 't', user: { user_id: 'u-me' } }))
  for (let seed = 1; seed <= RUNS; seed++) {
    const { written, sent, there, shown } = await runSession(seed)
    expect({ seed, sent, shown }).toEqual({ seed, sent: written, shown: there })
  }
})
