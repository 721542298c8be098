import { startTestServer, type TestServer } from '../testClient'

let test_: TestServer
beforeAll(async () => {
  test_ = await startTestServer()
})
afterAll(() => test_.close())

test('push messages wait for a closed app, and reach only who is signed in on that phone', async () => {
  const [tanvir, nabila] = [await test_.as('u-tanvir'), await test_.as('u-nabila')]
  const { token } = (await test_.send('POST', '/push/tokens')).body
  await tanvir('POST', '/users/fcm-token', { token })
  await nabila('POST', '/posts/po-monsoon/like', { type: 'HAHA' })
  const [message, ...rest] = await test_.pushedTo(token)
  expect(message).toMatchObject({
    notification: { body: 'Nabila Karim reacted to your post.' },
    data: { type: 'POST_LIKE', post_id: 'po-monsoon', user_id: 'u-nabila' },
  })
  expect(rest).toEqual([])

  await tanvir('DELETE', '/users/fcm-token', { token })
  await nabila('POST', '/posts/po-monsoon/comments', { content: 'Nice' })
  expect(await test_.pushedTo(token)).toEqual([])
})

test('Google sign-in uses the account of the id token, not the e-mail address that was sent', async () => {
  const accounts = (await test_.send('GET', '/google/accounts')).body
  const signIn = (firebaseToken: string) =>
    test_.call('POST', '/auth/google', { firebaseToken, email: 'nabila.k@tarnivel.test' })
  expect((await signIn(accounts[0].idToken)).result.user.user_id).toBe('u-farzana')
  expect((await signIn(accounts[1].idToken)).result.user.name).toBe('Nusrat Jahan')
  expect((await signIn('guess')).status).toBe(400)
})

test('the server can be closed while a phone is connected for push messages', async () => {
  const other = await startTestServer()
  const { token } = (await other.send('POST', '/push/tokens')).body
  const reply = await fetch(`${other.server.address}/push/stream?token=${token}`)
  const wasCut = reply.text().then(
    () => false,
    () => true,
  )
  await other.close()
  expect(await wasCut).toBe(true)
})
