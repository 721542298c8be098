import { FetchClient, RequestError } from '@/Core/Network'
import { fetchChatMessages, fetchChats, sendChatMessage } from './chatCalls'

const get = jest.spyOn(FetchClient, 'get')
const post = jest.spyOn(FetchClient, 'post')

const hexId = 'ABCdef0123456789abcdef01'
const gone = new RequestError('Chat not found', 404)
const down = new RequestError('Server is temporarily unavailable. Please try again.', 503)
const refused = new RequestError('No.', 400)

const read = (id: string) => () => fetchChatMessages(id, { limit: 20 })
const write = (id: string) => () => sendChatMessage(id, 'Hi')

test.each<[string, () => Promise<unknown>, Error[], string]>([
  ['the former one for its numbers alone', read('71'), [gone], 'v1'],
  ['the present one for its ids alone', read(hexId), [gone], 'v2'],
  ['both for other ids', read(`${hexId}0`), [gone], 'v2 v1'],
  ['both for the list, and the first one again', () => fetchChats(), [down, gone], 'v2 v1 v2'],
  ['one that refuses only once', () => fetchChats(), [refused], 'v2'],
  ['nobody else for what may have been sent', write('chat-1'), [down], 'v2'],
  ['the other one for what was not', write('chat-1'), [gone], 'v2 v1'],
])('asks %s', async (_what, call, failures, asked) => {
  const addresses: string[] = []
  const answer = async (address: string) => {
    addresses.push(/\/api\/(v\d)/.exec(address)?.[1] ?? '')
    const failure = failures[addresses.length - 1]
    if (failure) throw failure
    return { success: true }
  }
  get.mockImplementation(answer)
  post.mockImplementation(answer)
  await call().catch(() => {})
  expect(addresses.join(' ')).toBe(asked)
})
