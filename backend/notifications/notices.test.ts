import { startTestServer, type TestServer } from '../testClient'

let test_: TestServer
beforeAll(async () => {
  test_ = await startTestServer()
})
beforeEach(() => test_.send('POST', '/control/reset', { posts: 120 }))
afterAll(() => test_.close())

type Call = Awaited<ReturnType<TestServer['as']>>

const newestNotice = async (call: Call) => (await call('GET', '/notifications?limit=1')).result[0]

const rannaghor = 103

test.each<[string, string, (helper: Call) => Promise<unknown>]>([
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
    await test_.as('u-nabila'),
    await test_.as('u-ayesha'),
    await test_.as('u-tanvir'),
  ]
  const access = { full_access: true, status: 'ACCEPTED' }
  await nabila('PATCH', `/pages/${rannaghor}/access/u-ayesha`, access)
  const { token } = (await test_.send('POST', '/push/tokens')).body
  await tanvir('POST', '/users/fcm-token', { token })

  await act(ayesha)
  // A page is sent with its owner's `user_id`, by which the app finds the page's chat.
  const actor = { name: 'Rannaghor Diary', user_id: 'u-nabila' }
  expect(await newestNotice(tanvir)).toMatchObject({ type, actor })
  const [pushed] = await test_.pushedTo(token)
  expect(pushed.notification.body).toMatch(/^Rannaghor Diary /)
  expect(pushed.data.user_id).toBe('u-nabila')
})

test('notifications for a page name that page as their recipient', async () => {
  const [nabila, arif] = [await test_.as('u-nabila'), await test_.as('u-arif')]
  const comment = { content: 'Open on Friday', pageId: rannaghor }
  const { comment_id } = (await nabila('POST', '/posts/po-monsoon/comments', comment)).result
  await arif('POST', '/posts/po-monsoon/comments', { content: 'Yes!', parent_id: comment_id })
  expect(await newestNotice(nabila)).toMatchObject({
    type: 'COMMENT_REPLY',
    recipient_page_id: rannaghor,
  })
  await test_.send('PATCH', '/control/records/post/po-kacchi', { moderation_status: 'REJECTED' })
  expect(await newestNotice(nabila)).toMatchObject({
    type: 'POST_BLOCKED',
    recipient_page_id: rannaghor,
  })
})
