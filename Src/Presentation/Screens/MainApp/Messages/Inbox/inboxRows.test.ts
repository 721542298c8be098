import type { Conversation } from '@/Services/Messages/records'
import { activeRows, countIncomingRequests, inboxRows } from './inboxRows'

const message = { id: '1', content: { kind: 'text', text: 'Hi' }, isOwn: true, at: '2026-01-05' }
const chat = (id: string, fields: object) =>
  ({ id, status: 'requested', ...fields }) as Conversation
const [outgoing, incoming] = [{ requestDirection: 'outgoing' }, { requestDirection: 'incoming' }]

test('a chat without messages is no request, and people with a pending request are not listed as active', () => {
  const chats = [
    chat('friend', { status: 'inbox' }),
    chat('asked for', { ...outgoing, lastMessagePreview: message }),
    chat('on its way', { ...outgoing, unsent: message }),
    chat('only opened', outgoing),
    chat('asks', { ...incoming, lastMessagePreview: message }),
    chat('opened by them', incoming),
  ]
  expect(inboxRows(chats).map(({ id }) => id)).toEqual(['asked for', 'on its way', 'friend'])
  expect(countIncomingRequests(chats)).toBe(1)

  const rows = inboxRows(chats).map((row) => ({ ...row, peerUserId: 'u-here', unreadCount: 0 }))
  const presences = new Map([['u-here', { isOnline: true }]])
  expect(activeRows(rows, presences, 0).map(({ id }) => id)).toEqual(['friend'])
})
