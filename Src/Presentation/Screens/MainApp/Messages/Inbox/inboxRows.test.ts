import type { Conversation } from '@/Services/Messages/records'
import { countIncoming, inboxRows } from './inboxRows'

const said = { id: '1', content: { kind: 'text', text: 'Hi' }, isOwn: true, at: '2026-01-05' }
const chat = (id: string, fields: object) =>
  ({ id, status: 'requested', ...fields }) as Conversation
const [asks, asked] = [{ requestDirection: 'outgoing' }, { requestDirection: 'incoming' }]

test('a chat that somebody has opened without a word is no request, for neither side', () => {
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
})
