import { FetchClient, RequestError } from '@/Core/Network'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import { ensureMessageConversation, setConversationBlockedAsync } from './conversations'
import { messageStore } from './messageStore'

const chat = {
  id: 71,
  status: 'REQUESTED',
  requestedById: 'u-me',
  userA: { user_id: 'u-me' },
  userB: { user_id: 'u-arif', name: 'Arif' },
}
const offline = new Error('Network request failed')

test('who was written to without a connection is blocked at the server, or not at all', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {})
  Store.dispatch(updateUser({ token: 't', user: { user_id: 'u-me' } }))
  const post = jest.spyOn(FetchClient, 'post').mockRejectedValue(offline)
  const patch = jest.spyOn(FetchClient, 'patch').mockResolvedValue({
    responseObject: { ...chat, status: 'BLOCKED' },
  })
  const { id } = await ensureMessageConversation({ peer: { userId: 'u-arif' } })
  const status = () => messageStore().getConversationById(id)?.status

  await expect(setConversationBlockedAsync(id, true)).rejects.toThrow()
  expect(status()).toBe('requested')

  post.mockResolvedValue({ responseObject: chat })
  await setConversationBlockedAsync(id, true)
  expect(patch).toHaveBeenCalledWith(expect.stringContaining('/71/block'), {}, expect.anything())
  expect(status()).toBe('blocked')
})

test('a change whose answer gets lost stays when the server has made it', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {})
  Store.dispatch(updateUser({ token: 't', user: { user_id: 'u-me' } }))
  const other = { ...chat, id: 72, userB: { user_id: 'u-sadia', name: 'Sadia' } }
  const post = jest.spyOn(FetchClient, 'post').mockResolvedValue({ responseObject: other })
  jest.spyOn(FetchClient, 'patch').mockRejectedValue(new RequestError('', 504))
  const { id } = await ensureMessageConversation({ peer: { userId: 'u-sadia' } })
  const status = () => messageStore().getConversationById(id)?.status

  await expect(setConversationBlockedAsync(id, true)).rejects.toThrow()
  expect(status()).toBe('requested')
  post.mockResolvedValue({ responseObject: { ...other, status: 'BLOCKED' } })
  await setConversationBlockedAsync(id, true)
  expect(status()).toBe('blocked')
})
