import { FetchClient, RequestError } from '@/Core/Network'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import { isBy } from '@/Services/Posts/lists/listChanges'
import { openPostList, takeOutOfLists } from '@/Services/Posts/lists/postLists'
import { mapBackendPosts } from '@/Services/Posts/reading/mapPost'
import { authorKey } from '@/Services/Posts/reading/postAuthor'
import { serverPost } from '@/Services/Posts/reading/testing/serverPosts'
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

test('whoever is unblocked brings their posts back into the lists', async () => {
  Store.dispatch(updateUser({ token: 't', user: { user_id: 'u-me' } }))
  const mitus = { ...chat, id: 73, userB: { user_id: 'u-mitu', name: 'Mitu' } }
  jest.spyOn(FetchClient, 'post').mockResolvedValue({ responseObject: mitus })
  jest
    .spyOn(FetchClient, 'patch')
    .mockResolvedValue({ responseObject: { ...mitus, status: 'ACTIVE' } })
  const { id } = await ensureMessageConversation({ peer: { userId: 'u-mitu' } })
  const by = (user_id: string) => serverPost({ post_id: user_id, user: { user_id } })
  let feed = mapBackendPosts([by('u-rafiq'), by('u-mitu')])
  const close = openPostList({ change: (change) => (feed = change(feed)), before: new Map() })
  const mitu = authorKey({ userId: 'u-mitu' })
  takeOutOfLists(mitu, isBy(mitu))
  expect(feed).toHaveLength(1)

  await setConversationBlockedAsync(id, false)
  expect(feed.map(({ post_id }) => post_id)).toEqual(['u-rafiq', 'u-mitu'])
  close()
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
