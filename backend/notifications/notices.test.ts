/*
 * Tests which page a notification names, as its sender or as its recipient. People act through the
 * API, then the newest notification of the person concerned is read back, in one case together
 * with the push message. All tests share one server, whose data is reset before each.
 */
import { startTestServer, type TestServer } from '../testClient'

let client: TestServer
beforeAll(async () => {
  client = await startTestServer()
})
beforeEach(() => client.send('POST', '/control/reset', { posts: 120 }))
afterAll(() => client.close())

type SendAs = Awaited<ReturnType<TestServer['signIn']>>

/**
 * The list is newest first, so a limit of 1 gives the notification that the last action caused.
 */
const newestNotice = async (call: SendAs) => (await call('GET', '/notifications?limit=1')).result[0]

const rannaghor = 103

// Each row has a verb for the test's title, the expected type and the action. All three actions
// must notify Tanvir.
test.each<[string, string, (helper: SendAs) => Promise<unknown>]>([
  [
    'reacts',
    'POST_LIKE',
    (helper) => helper('POST', '/posts/po-monsoon/like', { type: 'LOVE', pageId: rannaghor }),
  ],
  [
    'comments',
    'COMMENT',
    (helper) =>
      helper('POST', '/posts/po-monsoon/comments', { content: 'Stay dry!', pageId: rannaghor }),
  ],
  [
    'writes',
    'MESSAGE',
    async (helper) => {
      const parties = { targetUserId: 'u-tanvir', senderPageId: rannaghor }
      const { id } = (await helper('POST', '/chats', parties)).result
      const message = { content: 'See you on Friday', senderPageId: rannaghor }
      return helper('POST', `/chats/${id}/messages`, message)
    },
  ],
])('when a helper %s as a page, the notification names the page', async (_, type, act) => {
  const [nabila, ayesha, tanvir] = [
    await client.signIn('u-nabila'),
    await client.signIn('u-ayesha'),
    await client.signIn('u-tanvir'),
  ]
  // Ayesha needs this access before she acts as the page, which belongs to Nabila.
  const access = { full_access: true, status: 'ACCEPTED' }
  await nabila('PATCH', `/pages/${rannaghor}/access/u-ayesha`, access)
  // The token must be registered before the action, or there would be no device whose push
  // messages could be read.
  const { token } = (await client.send('POST', '/push/tokens')).body
  await tanvir('POST', '/users/fcm-token', { token })

  await act(ayesha)
  // A page is sent with its owner's `user_id`, by which the app finds the page's chat.
  const actor = { name: 'Rannaghor Diary', user_id: 'u-nabila' }
  expect(await newestNotice(tanvir)).toMatchObject({ type, actor })
  const [message] = await client.readPushMessages(token)
  // The push text is built separately from the list entry, so it is checked for the page's name
  // too.
  expect(message.notification.body).toMatch(/^Rannaghor Diary /)
  expect(message.data.user_id).toBe('u-nabila')
})

test('notifications for a page name that page as their recipient', async () => {
  const [nabila, arif] = [await client.signIn('u-nabila'), await client.signIn('u-arif')]
  const comment = { content: 'Open on Friday', pageId: rannaghor }
  // Nabila comments as the page, so Arif's reply reaches her as its owner, marked with the page's
  // id.
  const { comment_id } = (await nabila('POST', '/posts/po-monsoon/comments', comment)).result
  await arif('POST', '/posts/po-monsoon/comments', { content: 'Yes!', parent_id: comment_id })
  expect(await newestNotice(nabila)).toMatchObject({
    type: 'COMMENT_REPLY',
    recipient_page_id: rannaghor,
  })
  // Simulates a decision by the staff, which notifies the owner of the page's post without any
  // other person acting.
  await client.send('PATCH', '/control/records/post/po-kacchi', { moderation_status: 'REJECTED' })
  expect(await newestNotice(nabila)).toMatchObject({
    type: 'POST_BLOCKED',
    recipient_page_id: rannaghor,
  })
})
