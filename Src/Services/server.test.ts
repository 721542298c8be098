import { RequestError } from '@/Core/Network'
import { endSession } from '@/Core/Session/sessionNumber'
import { Store } from '@/Core/Store/store'
import { updateToken } from '@/Core/Store/userSlice'
import { send } from '@/Platform/network/http'
import { server } from './server'

jest.mock('@/Platform/network/http', () => ({
  ...jest.requireActual('@/Platform/network/http'),
  send: jest.fn(),
}))
const sendMock = jest.mocked(send)
const authHeaders = () => sendMock.mock.calls.map(([{ headers }]) => headers?.Authorization)

beforeEach(() => {
  sendMock.mockReset()
  sendMock.mockResolvedValue({ status: 200, text: '{}', url: '' })
  Store.dispatch(updateToken('mine'))
})

it.each([
  ['the usual envelope', { success: true, responseObject: [7] }, [7]],
  ['the other one', { success: true, data: { id: 7 } }, { id: 7 }],
  ['none', { id: 7 }, { id: 7 }],
  ['a bare list', [7], [7]],
  ['an empty envelope', { responseObject: null, message: 'Done' }, { message: 'Done' }],
])('gives what a reply holds in %s', async (_, body, expected) => {
  sendMock.mockResolvedValue({ status: 200, text: JSON.stringify(body), url: '' })
  expect(await server.get('/api/v1/things')).toMatchObject(expected)
})

const reason = { responseObject: { message: 'That is not your password.' } }
it.each([
  ['beside the record', 400, { message: ' Too short. ', ...reason }, 'Too short.'],
  ['in the record', 400, { message: '', ...reason }, 'That is not your password.'],
  ['in the record, with a good status', 200, reason, 'That is not your password.'],
  ['in a record called data', 400, { data: { message: 'Not now.' } }, 'Not now.'],
])('tells why the server refuses where it says so %s', async (_, status, body, message) => {
  const text = JSON.stringify({ success: false, ...body })
  sendMock.mockResolvedValue({ status, text, url: '' })
  await expect(server.patch('/api/v1/things')).rejects.toMatchObject({ message })
})

it('goes out as who is signed in, unless the caller names another', async () => {
  await server.get('/api/v1/things')
  await server.delete('/api/v1/things', {}, { token: 'former' })
  await server.get('/api/v1/things', {}, { token: null })
  expect(authHeaders()).toEqual(['Bearer mine', 'Bearer former', undefined])
})

it('never goes out under the next session', async () => {
  const calls = [server.get('/api/v1/things'), server.form('/api/v1/things', new FormData())]
  endSession()
  Store.dispatch(updateToken('of the next person'))
  const results = await Promise.allSettled(calls)
  expect(results.map((result) => result.status === 'rejected' && result.reason)).toEqual([
    expect.any(RequestError),
    expect.any(RequestError),
  ])
  expect(sendMock).not.toHaveBeenCalled()
})
