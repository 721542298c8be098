import { FetchClient, RequestError } from '@/Core/Network'
import { fetchChatMessages, fetchChats, sendChatMessage } from './chatCalls'

const get = jest.spyOn(FetchClient, 'get')
const post = jest.spyOn(FetchClient, 'post')

const hexId = 'ABCdef0123456789abcdef01'
const notFound = new RequestError('Chat not found', 404)
const unavailable = new RequestError('Server is temporarily unavailable. Please try again.', 503)
const refused = new RequestError('No.', 400)

const read = (id: string) => () => fetchChatMessages(id, { limit: 20 })
const write = (id: string) => () => sendChatMessage(id, 'Hi')

test.each<[string, () => Promise<unknown>, Error[], string]>([
  ['only API v1 for numeric ids', read('71'), [notFound], 'v1'],
  ['only API v2 for ids of 24 hexadecimal digits', read(hexId), [notFound], 'v2'],
  ['API v2, then v1 for other ids', read(`${hexId}0`), [notFound], 'v2 v1'],
  [
    'both versions for the list, and v2 again when both fail',
    () => fetchChats(),
    [unavailable, notFound],
    'v2 v1 v2',
  ],
  ['no other version after a refusal', () => fetchChats(), [refused], 'v2'],
  ['no other version if the message may have been sent', write('chat-1'), [unavailable], 'v2'],
  ['the other version if the message was not sent', write('chat-1'), [notFound], 'v2 v1'],
])('asks %s', async (_what, call, errors, expected) => {
  const versions: string[] = []
  const respond = async (url: string) => {
    versions.push(/\/api\/(v\d)/.exec(url)?.[1] ?? '')
    const error = errors[versions.length - 1]
    if (error) throw error
    return { success: true }
  }
  get.mockImplementation(respond)
  post.mockImplementation(respond)
  await call().catch(() => {})
  expect(versions.join(' ')).toBe(expected)
})
