import type { Conversation, ThreadMessage } from './records'
import { mayGoOut, type WritePermission, writePermission } from './whoMayWrite'

const one = [{} as ThreadMessage]
const asked = { status: 'requested', requestDirection: 'incoming' } as const
const asks = { status: 'requested', requestDirection: 'outgoing' } as const
const latest = { id: '1', content: { kind: 'text', text: 'Hi' }, isOwn: false, at: '' } as const

it.each<
  [string, Partial<Conversation>, { sent?: boolean; waiting?: boolean }, WritePermission, boolean]
>([
  ['an ordinary chat', { status: 'inbox' }, { sent: true }, 'everything', true],
  ['one that is blocked here', { status: 'blocked' }, { sent: true }, 'onceUnblocked', false],
  ['an own request', asks, {}, 'request', true],
  ['one whose message is on its way', asks, { waiting: true }, 'nothingYet', true],
  ['one that has been sent', asks, { sent: true }, 'nothingYet', true],
  ["somebody's request", asked, { sent: true }, 'onceAccepted', false],
  [
    'one that only the list tells of',
    { ...asked, lastMessagePreview: latest },
    {},
    'onceAccepted',
    false,
  ],
  ['one without a word', asked, {}, 'everything', true],
  ['one without a word, answered first', asked, { waiting: true }, 'everything', true],
])('%s', (_, conversation, { sent, waiting }, leave, goesOut) => {
  const thread = { sent: sent ? one : [], waiting: waiting ? one : [] }
  expect(writePermission(conversation as Conversation, thread)).toBe(leave)
  expect(mayGoOut(conversation as Conversation, thread)).toBe(goesOut)
})
