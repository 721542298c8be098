import type { Conversation } from '@/Services/Messages/records'
import { activeRows, countIncoming, inboxRows } from './inboxRows'

const said = { id: '1', content: { kind: 'text', text: 'Hi' }, isOwn: true, at: '2026-01-05' }
const chat = (id: string, fields: object) =>
  ({ id, status: 'requested', ...fields }) as Conversation
const [asks, asked] = [{ requestDirection: 'outgoing' }, { requestDirection: 'incoming' }]

test('a chat without messages is no request, and people with a pending request are not listed as active', () => {
  const chats = [
    chat('friend', { status: 'inbox' }),
    chat('asked for', { ...asks, lastMessagePreview: said }),
    chat('on its way', { ...asks, unsent: said }),
    chat('only opened', asks),
    chat('asks', { ...asked, lastMessagePreview: said }),
    chat('opened by them', asked),
  ]
  expect(inboxRows(chats).map(({ id }) => id)).toEqual(['asked for', 'on its way', 'friend'])
  expect(countIncoming(chats)).toBe(1)

  const rows = inboxRows(chats).map((row) => ({ ...row, peerUserId: 'u-here', unreadCount: 0 }))
  const isHere = new Map([['u-here', { isOnline: true }]])
  expect(activeRows(rows, isHere, 0).map(({ id }) => id)).toEqual(['friend'])
})
