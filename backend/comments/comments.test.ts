/*
 * Tests the comment calls over HTTP against one shared test server, and in the first test the
 * socket events too. The data is reset before each test, so tests can write and delete without
 * affecting one another. Signing in gives a function that sends calls as that person.
 */
import { io } from 'socket.io-client'
import { startTestServer, type TestServer } from '../testClient'

let client: TestServer
beforeAll(async () => {
  client = await startTestServer()
})
beforeEach(() => client.reset())
afterAll(() => client.close())

type Comment = { comment_id: string; replies: Comment[] }

test('a reply to a reply is added to the same comment, and readers of the post get socket events', async () => {
  const [nabila, arif] = [await client.signIn('u-nabila'), await client.signIn('u-arif')]
  const socket = io(client.server.address, {
    transports: ['websocket'],
    auth: { token: arif.token },
  })
  // Both kinds of event go into one list, so their order can be checked as well.
  const events: Record<string, unknown>[] = []
  socket.on('new_comment', (comment) => events.push(comment))
  socket.on('comment_removed', (removed) => events.push(removed))
  await new Promise<void>((resolve) => socket.on('connect', resolve))
  const { id } = (await nabila('GET', '/posts/po-sunset')).result
  socket.emit('join_post', String(id))
  // Has no effect: this event needs the post's number, not its `post_id`.
  socket.emit('join_post', 'po-monsoon')

  const write = async (body: object, post = 'po-sunset') =>
    (await nabila('POST', `/posts/${post}/comments`, body)).result
  const first = await write({ content: ' কত ভাড়া? ' })
  // The parent is named by its number here and by its comment_id below; both forms have to work.
  const reply = await write({ content: 'দশ টাকা', parent_id: String(first.id) })
  // Answers the reply, yet has to end up beside it under the first comment, which makes
  // reply_count 2.
  await write({ content: 'Cheap!', parent_id: reply.comment_id, pageId: '103' })
  await write({ content: 'Elsewhere' }, 'po-monsoon')

  const [thread] = (await nabila('GET', '/posts/po-sunset/comments?limit=1')).result
  expect(thread).toMatchObject({ content: 'কত ভাড়া?', reply_count: 2 })
  expect(thread.replies[0].user).toEqual(expect.objectContaining({ name: 'Rannaghor Diary' }))
  // A page's comment must not show which person is behind it.
  expect(thread.replies[0].user.user_id).toBeUndefined()

  await nabila('DELETE', `/comments/${first.comment_id}`)
  const after: Comment[] = (await nabila('GET', '/posts/po-sunset/comments')).result
  expect(after.map(({ comment_id }) => comment_id)).not.toContain(first.comment_id)
  // Socket events arrive on their own, so they get 50 ms before the connection closes.
  await new Promise((resolve) => setTimeout(resolve, 50))
  socket.disconnect()
  // Three new comments and one removal make 4. The comment on po-monsoon is not among them, and
  // the two replies removed with their parent cause no events of their own.
  expect(events.map(({ post_id }) => post_id)).toEqual(Array(4).fill('po-sunset'))
  expect(events[3]).toEqual({ commentPublicId: first.comment_id, post_id: 'po-sunset' })
})

test('helpers of a page can read comments as the page, but write them only with the right to', async () => {
  const [helper, stranger] = [await client.signIn('u-tanvir'), await client.signIn('u-rafiq')]
  const asPage = '?pageId=103'
  for (const path of ['/posts/po-sunset', '/posts/po-sunset/comments']) {
    expect((await helper('GET', path + asPage)).status).toBe(200)
    expect((await stranger('GET', path + asPage)).status).toBe(403)
  }
  const comment = { content: 'Hm', pageId: '103' }
  expect((await helper('POST', '/posts/po-sunset/comments', comment)).status).toBe(403)
})

test('only the author of a comment, or of its post, can delete it', async () => {
  const people = await Promise.all(['u-tanvir', 'u-farzana', 'u-rafiq'].map(client.signIn))
  const [tanvir, farzana, rafiq] = people as [
    (typeof people)[0],
    (typeof people)[0],
    (typeof people)[0],
  ]
  const write = async () =>
    (await farzana('POST', '/posts/po-monsoon/comments', { content: 'Hm' })).result.comment_id
  const [first, second] = [await write(), await write()]
  // The refused attempt must leave the comment in place, as the next line deletes it.
  expect((await rafiq('DELETE', `/comments/${first}`)).status).toBe(403)
  expect((await farzana('DELETE', `/comments/${first}`)).status).toBe(200)
  expect((await tanvir('DELETE', `/comments/${second}`)).status).toBe(200)
  // Spaces alone are no content, and a gif_url must be an http or https address.
  for (const empty of [{ content: '  ' }, { content: '', gif_url: 'javascript:alert(1)' }])
    expect((await farzana('POST', '/posts/po-monsoon/comments', empty)).status).toBe(400)
})
