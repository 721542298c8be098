import { FetchClient } from '@/Core/Network'
import { runSignOutTasks } from '@/Core/Session/sessionTasks'
import { clearSessionCaches } from '@/Core/Storage/caches/cacheStorage'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import { fetchMyPages } from '@/Services/Pages/ownPages'
import { messageStore } from './messageStore'
import type { Conversation } from './records'
import { noteStatusChange, now, takeChat, takeNewChat } from './takeChats'

const at = (minute: number) => `2026-01-05T10:${String(minute).padStart(2, '0')}:00.000Z`
const person = (user_id: string) => ({ user_id, name: user_id.slice(2) })
const said = (content: string, minute: number, senderId = 'u-arif') => ({
  id: `${minute}`,
  content,
  senderId,
  createdAt: at(minute),
})

const chat = {
  id: 71,
  status: 'ACTIVE',
  userA: person('u-arif'),
  userB: person('u-me'),
  lastMessage: said('Hi', 5),
  unreadCount: 1,
}

beforeEach(async () => {
  await runSignOutTasks('clear', { token: null, user: null })
  clearSessionCaches()
  Store.dispatch(updateUser({ token: 't', user: { user_id: 'u-me' } }))
})

it.each([15, 9])(
  'a chat between two pages belongs to page %d, which the user helps to run',
  async (id) => {
    jest
      .spyOn(FetchClient, 'get')
      .mockResolvedValueOnce({ success: true, responseObject: [{ id, name: 'Tea House' }] })
    await fetchMyPages()
    const pages = { userAPageId: 9, userBPageId: 15, userB: person('u-owner') }
    const taken = takeChat(messageStore(), { ...chat, ...pages }, now())
    expect(taken).toMatchObject({ senderPageId: id, targetPageId: String(id === 9 ? 15 : 9) })
  },
)

it.each<[string, object, Partial<Conversation> | undefined]>([
  ['with a person', {}, { id: 'dm_u-arif_direct_self', peerName: 'arif', unreadCount: 1 }],
  [
    "with somebody's page",
    { userAPageId: 9, userAPage: { name: 'Tea House' } },
    { id: 'dm_u-arif_9_self', peerName: 'Tea House', targetPageId: '9' },
  ],
  [
    'of an own page, whose id came as text',
    { userBPageId: '15' },
    { id: 'dm_u-arif_direct_15', senderPageId: 15 },
  ],
  [
    "of another person's page that one writes for",
    { userB: person('u-owner'), userBPageId: 15 },
    { peerUserId: 'u-arif', senderPageId: 15 },
  ],
  [
    'that somebody asks for',
    { status: 'REQUESTED', requestedById: 'u-arif' },
    { requestDirection: 'incoming' },
  ],
  [
    'that was asked for here',
    { status: 'REQUESTED', requestedById: 'u-me' },
    { requestDirection: 'outgoing' },
  ],
  [
    'that names the other side alone',
    { userA: null, userB: person('u-arif') },
    { peerUserId: 'u-arif' },
  ],
  [
    'with a page that it names by number alone',
    { userAPageId: 9 },
    { targetPageId: '9', peerName: '' },
  ],
  ['without anybody', { userA: null, userB: null }, undefined],
])('reads a chat %s', (_, fields, expected) => {
  const taken = takeChat(messageStore(), { ...chat, ...fields }, now())
  if (expected) expect(taken).toMatchObject(expected)
  else expect(taken).toBeUndefined()
})

it('a stale response does not undo a block or bring back unread messages', () => {
  const store = messageStore()
  const { id } = takeChat(store, chat, now()) ?? { id: '' }
  const asked = now()
  noteStatusChange(store, id)
  store.change(id, (own) => ({ ...own, status: 'blocked', unreadCount: 0, readUpTo: at(5) }))
  expect(takeChat(store, chat, asked)).toMatchObject({ status: 'blocked', unreadCount: 0 })
  expect(takeChat(store, chat, now())).toMatchObject({ status: 'inbox', unreadCount: 0 })
  const next = { ...chat, lastMessage: said('Hello?', 6) }
  expect(takeChat(store, next, now())).toMatchObject({
    unreadCount: 1,
    lastMessagePreview: { id: '6' },
  })
  expect(takeChat(store, chat, now())).toMatchObject({ lastMessagePreview: { id: '6' } })
})

it('merges a listed chat into the one started on this phone once both have the same server id', () => {
  const store = messageStore()
  const begun: Conversation = {
    id: 'dm_u-arif_pg-tea_self',
    peerUserId: 'u-arif',
    targetPageId: 'pg-tea',
    peerName: 'Tea House',
    peerVerified: false,
    status: 'inbox',
    isFriend: false,
    allowMessagesFrom: 'EVERYONE',
    unreadCount: 0,
  }
  store.upsertConversation(begun)
  const listed = takeChat(store, { ...chat, userAPageId: 9 }, now())
  expect(store.getCachedConversations()).toHaveLength(2)
  takeNewChat(store, { ...chat, userAPageId: 9 }, now(), begun)
  expect(store.getCachedConversations().map(({ id }) => id)).toEqual([begun.id])
  expect(listed?.id).not.toBe(begun.id)
})

it('keeps two chats with one person apart', () => {
  const store = messageStore()
  takeChat(store, chat, now())
  takeChat(store, { ...chat, id: 'a'.repeat(24) }, now())
  expect(store.getCachedConversations().map(({ chatId }) => chatId)).toEqual(['71', 'a'.repeat(24)])
})

it('gives nothing of one person to the next', () => {
  const former = messageStore()
  takeChat(former, chat, now())
  Store.dispatch(updateUser({ user: { user_id: 'u-next' } }))
  expect(messageStore().getCachedConversations()).toEqual([])
  takeChat(former, { ...chat, id: 72 }, now())
  expect(messageStore().getCachedConversations()).toEqual([])
})
