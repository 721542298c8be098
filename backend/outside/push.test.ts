/*
 * Tests push messages and Google sign-in through HTTP against a running test server. The first two
 * tests share one server, which is started once, while the last starts its own because it closes
 * it.
 */
import { startTestServer, type TestServer } from '../testClient'

let client: TestServer
beforeAll(async () => {
  client = await startTestServer()
})
afterAll(() => client.close())

test('push messages wait for a closed app, and reach only who is signed in on that phone', async () => {
  const [tanvir, nabila] = [await client.signIn('u-tanvir'), await client.signIn('u-nabila')]
  const { token } = (await client.send('POST', '/push/tokens')).body
  await tanvir('POST', '/users/fcm-token', { token })
  // No stream has been opened for this token yet, so the message has to be kept until it is read
  // below.
  await nabila('POST', '/posts/po-monsoon/like', { type: 'HAHA' })
  const [message, ...rest] = await client.readPushMessages(token)
  expect(message).toMatchObject({
    notification: { body: 'Nabila Karim reacted to your post.' },
    data: { type: 'POST_LIKE', post_id: 'po-monsoon', user_id: 'u-nabila' },
  })
  expect(rest).toEqual([])

  // The token itself still exists afterwards, but no longer belongs to Tanvir, so the comment on
  // the same post must not reach it.
  await tanvir('DELETE', '/users/fcm-token', { token })
  await nabila('POST', '/posts/po-monsoon/comments', { content: 'Nice' })
  expect(await client.readPushMessages(token)).toEqual([])
})

test('Google sign-in uses the account of the id token, not the e-mail address that was sent', async () => {
  const accounts = (await client.send('GET', '/google/accounts')).body
  // The e-mail address sent belongs to neither Google account, so the expected names can come only
  // from the token.
  const signIn = (firebaseToken: string) =>
    client.call('POST', '/auth/google', { firebaseToken, email: 'nabila.k@tarnivel.test' })
  expect((await signIn(accounts[0].idToken)).result.user.user_id).toBe('u-farzana')
  expect((await signIn(accounts[1].idToken)).result.user.name).toBe('Nusrat Jahan')
  expect((await signIn('guess')).status).toBe(400)
})

test('the server can be closed while a phone is connected for push messages', async () => {
  const secondClient = await startTestServer()
  const { token } = (await secondClient.send('POST', '/push/tokens')).body
  const response = await fetch(`${secondClient.server.address}/push/stream?token=${token}`)
  // Reading starts before the server closes, so both outcomes are caught. A body that ends
  // normally gives false, and a connection cut in the middle gives true, which is what the test
  // expects.
  const wasCut = response.text().then(
    () => false,
    () => true,
  )
  await secondClient.close()
  expect(await wasCut).toBe(true)
})
