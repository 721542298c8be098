import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import * as chatCalls from './chatCalls'
import { hasWholeInbox, loadMessageDirectory, loadSetAside, maybeSyncServerChats } from './chatList'
import { messageStore } from './messageStore'

const me = { user_id: 'u-me' }

/** A server with its chats, the latest first. */
function serverWith(chats: { id: number; status: string; requestedById?: string }[]) {
  const has = (status?: string) => (chat: { status: string }) =>
    !status ||
    chat.status === { requested: 'REQUESTED', inbox: 'ACTIVE', blocked: 'BLOCKED' }[status]
  const shown = (chat: (typeof chats)[number]) => ({
    ...chat,
    userA: { user_id: `u-${chat.id}`, name: `Person ${chat.id}` },
    userB: me,
    lastMessage: { id: `m-${chat.id}`, content: 'Hi', createdAt: '2026-01-05T10:00:00Z' },
  })
  jest
    .spyOn(chatCalls, 'createOrGetChat')
    .mockImplementation(async (peer) => chats.map(shown).find(({ id }) => `u-${id}` === peer))
  return jest
    .spyOn(chatCalls, 'fetchChats')
    .mockImplementation(async ({ offset = 0, limit = 20, status } = {}) => {
      const wanted = chats.filter(has(status))
      const count = (name: string) => chats.filter(has(name)).length
      return {
        chats: wanted.slice(offset, offset + limit).map(shown),
        hasMore: offset + limit < wanted.length,
        nextOffset: Math.min(offset + limit, wanted.length),
        counts: { requested: count('requested'), inbox: count('inbox'), blocked: count('blocked') },
      }
    })
}

const openInbox = async () => {
  await loadMessageDirectory('inbox', 0, 12, () => true)
  return loadSetAside()
}
const comeBack = async () => {
  await maybeSyncServerChats({ force: true })
  return loadSetAside()
}
const requestsOf = (direction: string) =>
  messageStore()
    .getCachedConversations()
    .filter(({ requestDirection }) => requestDirection === direction).length

let person = 0
beforeEach(() => {
  person += 1
  me.user_id = `u-me-${person}`
  Store.dispatch(updateUser({ token: 't', user: { user_id: me.user_id } }))
})

const chatsFrom = (first: number, count: number, status: string, requestedById?: string) =>
  Array.from({ length: count }, (_, at) => ({ id: first + at, status, requestedById }))

test('who comes back to the inbox asks for the newest chats alone, unless others have changed', async () => {
  const chats = [...chatsFrom(1, 8, 'ACTIVE'), ...chatsFrom(20, 2, 'REQUESTED', 'u-20')]
  const fetch = serverWith(chats)
  await openInbox()
  expect(hasWholeInbox()).toBe(true)
  fetch.mockClear()
  await comeBack()
  expect(fetch.mock.calls).toEqual([[{ limit: 5 }]])

  // Accepted on another phone.
  Object.assign(chats.at(-1) ?? {}, { status: 'ACTIVE' })
  await comeBack()
  expect(requestsOf('incoming')).toBe(1)
  expect(messageStore().withChatId('21')?.status).toBe('inbox')
  await comeBack()
  fetch.mockClear()
  await comeBack()
  expect(fetch).toHaveBeenCalledTimes(1)
})

test('requests are counted by who has asked, also beyond the first page', async () => {
  serverWith([
    ...chatsFrom(1, 30, 'REQUESTED', 'u-somebody'),
    ...chatsFrom(40, 5, 'REQUESTED', me.user_id),
    ...chatsFrom(50, 1, 'ACTIVE'),
  ])
  expect(await openInbox()).toBe(0)
  expect([requestsOf('incoming'), requestsOf('outgoing')]).toEqual([30, 5])
})

test('a server that sends the same page again and again is asked no more', async () => {
  const fetch = serverWith(chatsFrom(1, 20, 'ACTIVE'))
  const whole = await chatCalls.fetchChats()
  fetch.mockImplementation(async ({ offset = 0, limit = 20 } = {}) => ({
    ...whole,
    hasMore: true,
    nextOffset: offset + limit,
  }))
  const page = await loadMessageDirectory('requested', 0, 20, ({ status }) => status !== 'inbox')
  expect(page).toMatchObject({ rows: [], hasMore: false })
  expect(messageStore().getCachedConversations()).toHaveLength(20)
})
