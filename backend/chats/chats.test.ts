/*
 * Tests the chat calls and socket events from outside, against one server that is started once and
 * reset before each test, so no test sees the messages of another. The people, pages and most
 * chats come from the sample data, and the tests depend on who is friends with whom there.
 * `client.signIn` returns a function that sends calls as that person and also carries their
 * `token`. Calls under `/api/v2` go through `client.send`, with the token in a header.
 */
import { io } from 'socket.io-client'
import { startTestServer, type TestServer } from '../testClient'

let client: TestServer
beforeAll(async () => {
  client = await startTestServer()
})
beforeEach(() => client.reset())
afterAll(() => client.close())

type SendAs = Awaited<ReturnType<TestServer['signIn']>>

/** The chat of the signed-in person with `userId`. */
async function chatWith(call: SendAs, userId: string) {
  // The high limit keeps the wanted chat from falling on a later page. The person may be on either
  // side, so both are compared, and the result is undefined if there is no such chat.
  const { chats } = (await call('GET', '/chats?limit=100')).result
  return chats.find(({ userA, userB }: Record<string, { user_id: string }>) =>
    [userA?.user_id, userB?.user_id].includes(userId),
  )
}

test('a message request allows only one message until it is accepted', async () => {
  const [arif, nabila] = [await client.signIn('u-arif'), await client.signIn('u-nabila')]
  const chat = (await arif('POST', '/chats', { targetUserId: 'u-nabila' })).result
  expect(chat).toMatchObject({ status: 'REQUESTED', requestedById: 'u-arif' })
  // Opening the chat again must return the existing one, not a second request that would allow
  // another first message.
  expect((await arif('POST', '/chats', { targetUserId: 'u-nabila' })).result.id).toBe(chat.id)

  const path = `/chats/${chat.id}`
  const write = (call: SendAs, content: string) => call('POST', `${path}/messages`, { content })
  expect((await write(arif, 'Salam!')).status).toBe(200)
  expect((await write(arif, 'Hello?')).status).toBe(403)
  expect((await write(nabila, 'Who is it?')).status).toBe(403)
  // Arif sent the request, so he cannot accept it on Nabila's behalf.
  expect((await arif('PATCH', `${path}/request/accept`, {})).status).toBe(403)
  expect((await nabila('PATCH', `${path}/request/accept`, {})).result.status).toBe('ACTIVE')
  expect((await write(nabila, 'Hi!')).status).toBe(200)
})

test('nobody can read or write in chats of others, or delete messages of others', async () => {
  const [nabila, tanvir, farzana] = [
    await client.signIn('u-nabila'),
    await client.signIn('u-tanvir'),
    await client.signIn('u-farzana'),
  ]
  const chat = await chatWith(nabila, 'u-ayesha')
  const path = `/chats/${chat.id}/messages`
  const { messages } = (await nabila('GET', path)).result
  expect((await farzana('GET', path)).status).toBe(404)
  expect((await farzana('POST', path, { content: 'Boo' })).status).toBe(404)
  // The message must be one of Ayesha's for this to prove anything. Nabila can see it, hence 403,
  // while Farzana gets 404 for a chat that she has no part in.
  expect((await nabila('DELETE', `/chats/messages/${messages[0].id}`)).status).toBe(403)

  // Tanvir may manage the messages of Nabila's page, Farzana may not.
  const { chats } = (await tanvir('GET', '/chats?limit=100')).result
  expect(
    chats.some(({ userA }: { userA: { user_id: string } }) => userA.user_id === 'u-arif'),
  ).toBe(true)
  const asPage = { targetUserId: 'u-arif', senderPageId: 103 }
  expect((await farzana('POST', '/chats', asPage)).status).toBe(403)
})

test('in a chat between two pages with the same helpers, a message is from the page that it names', async () => {
  const [nabila, tanvir] = [await client.signIn('u-nabila'), await client.signIn('u-tanvir')]
  const [rannaghor, shobuj] = [103, 302]
  const parties = { targetUserId: 'u-nabila', targetPageId: rannaghor, senderPageId: shobuj }
  const { id } = (await tanvir('POST', '/chats', parties)).result
  const write = async (call: SendAs, senderPageId: number) =>
    (await call('POST', `/chats/${id}/messages`, { content: 'Hello', senderPageId })).result
  // Nabila and Tanvir may both write as either page.
  expect(await write(tanvir, shobuj)).toMatchObject({ senderPageId: shobuj })
  expect(await write(nabila, rannaghor)).toMatchObject({ senderPageId: rannaghor })
  // Tanvir has just written as 302 and now writes as 103. `sideOf` would pick the same side both
  // times, so this passes only if `senderPageId` decides.
  expect(await write(tanvir, rannaghor)).toMatchObject({ senderPageId: rannaghor })
  // Writing marks earlier messages as read for the writer's side. If the three messages are
  // numbered 1, 2 and 3, page 103 wrote 2 and 3 and has read up to 3, so message 1 from page 302
  // is not unread. Counted for page 302, which has read up to 1, there would be two.
  const inbox = (await nabila('GET', '/chats?limit=1')).result.chats[0]
  expect(inbox).toMatchObject({ id, unreadCount: 0 })
})

test('people who accept no messages, or have blocked the chat, cannot be written to', async () => {
  const [nabila, jahid] = [await client.signIn('u-nabila'), await client.signIn('u-jahid')]
  expect((await nabila('POST', '/chats', { targetUserId: 'u-moushumi' })).status).toBe(403)
  const chat = await chatWith(jahid, 'u-nabila')
  // The chat still looks active to Jahid, and only sending a message reveals that it is refused.
  expect(chat.status).toBe('ACTIVE')
  const send = (path: string, body: object) =>
    client.send('POST', path, body, { authorization: `Bearer ${jahid.token}` })
  const answer = await send(`/api/v2/chats/${chat.id}/messages`, { content: 'Last chance!!' })
  expect([answer.status, answer.body.message]).toEqual([
    403,
    'This user is not accepting messages right now.',
  ])
})

test('a chat exists in one API version only, and socket events report messages, receipts and deletions', async () => {
  const [nabila, tanvir] = [await client.signIn('u-nabila'), await client.signIn('u-tanvir')]
  const chat = await chatWith(nabila, 'u-tanvir')
  // The list that `chatWith` reads includes this chat, although its messages are served only under
  // `/api/v2`.
  expect((await nabila('GET', `/chats/${chat.id}/messages`)).status).toBe(404)

  const socket = io(client.server.address, {
    transports: ['websocket'],
    auth: { token: tanvir.token },
  })
  const events: string[] = []
  // Records each event as one line: its name, then `gone` for a deletion or else the content.
  // Receipts have neither, so `trim` leaves just the name.
  socket.onAny((event, { deletedAt, content }) => {
    if (event !== 'new_notification')
      events.push(`${event} ${deletedAt ? 'gone' : (content ?? '')}`.trim())
  })
  await new Promise<void>((resolve) => socket.on('connect', resolve))
  socket.emit('join_user', 'u-tanvir')

  const v2 = (method: string, path: string, body?: object, who = nabila) =>
    client.send(method, `/api/v2/chats/${path}`, body, { authorization: `Bearer ${who.token}` })
  // Nothing confirms `join_user`, so this gives the server time to handle it before the first
  // message is sent.
  await new Promise((resolve) => setTimeout(resolve, 50))
  const sent = (await v2('POST', `${chat.id}/messages`, { content: 'Hi' })).result
  await v2('PATCH', `${chat.id}/read`, {}, tanvir)
  const [last] = (await v2('GET', `${chat.id}/messages?limit=1`)).result.messages
  expect(last).toMatchObject({ id: sent.id, recipientRead: true, senderId: 'u-nabila' })
  await v2('DELETE', `messages/${sent.id}`)
  // Lets the last event arrive before the socket closes.
  await new Promise((resolve) => setTimeout(resolve, 50))
  socket.disconnect()
  // Compares the whole list, so a missing, repeated or misplaced event fails too. `writeMessage`
  // emits the message before its delivery receipt, which sets the order of the first two.
  expect(events).toEqual([
    'new_message Hi',
    'message_delivered',
    'messages_read',
    'message_deleted gone',
  ])
})
