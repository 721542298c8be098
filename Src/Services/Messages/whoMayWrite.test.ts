import type { Conversation, ThreadMessage } from './records'
import { canSendQueued, getWritePermission, type WritePermission } from './whoMayWrite'

const messages = [{} as ThreadMessage]
const incoming = { status: 'requested', requestDirection: 'incoming' } as const
const outgoing = { status: 'requested', requestDirection: 'outgoing' } as const
const latest = { id: '1', content: { kind: 'text', text: 'Hi' }, isOwn: false, at: '' } as const

it.each<
  [string, Partial<Conversation>, { sent?: boolean; waiting?: boolean }, WritePermission, boolean]
>([
  ['an ordinary chat', { status: 'inbox' }, { sent: true }, 'everything', true],
  ['one that is blocked here', { status: 'blocked' }, { sent: true }, 'onceUnblocked', false],
  ['an own request', outgoing, {}, 'request', true],
  ['one whose message is on its way', outgoing, { waiting: true }, 'nothingYet', true],
  ['one that has been sent', outgoing, { sent: true }, 'nothingYet', true],
  ["somebody's request", incoming, { sent: true }, 'onceAccepted', false],
  [
    'one that only the list tells of',
    { ...incoming, lastMessagePreview: latest },
    {},
    'onceAccepted',
    false,
  ],
  ['one without a word', incoming, {}, 'everything', true],
  ['one without a word, answered first', incoming, { waiting: true }, 'everything', true],
])('%s', (_, conversation, { sent, waiting }, permission, isSendable) => {
  const thread = { sent: sent ? messages : [], waiting: waiting ? messages : [] }
  expect(getWritePermission(conversation as Conversation, thread)).toBe(permission)
  expect(canSendQueued(conversation as Conversation, thread)).toBe(isSendable)
})
