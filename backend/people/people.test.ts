/*
 * Checks profiles, blocking, friendships and presence through real requests and sockets against a
 * test server. The server is started once and its state is reset before each test, so tests may
 * change the sample people freely. Expected ids and counts come from that sample data.
 */
import { io } from 'socket.io-client'
import { startTestServer, type TestServer } from '../testClient'

let client: TestServer
beforeAll(async () => {
  client = await startTestServer()
})
beforeEach(() => client.reset())
afterAll(() => client.close())

const idsOf = (response: { result: { user_id: string }[] }) =>
  response.result.map(({ user_id }) => user_id)

test('a refused change of the profile changes nothing', async () => {
  const nabila = await client.signIn('u-nabila')
  const before = (await nabila('GET', '/auth/me')).result.user
  // The first two requests pair a valid bio with an invalid field, so a handler that stored values
  // one by one would be caught by the comparison at the end.
  const refused = [
    [400, await nabila('POST', '/users/u-nabila', { bio: 'new', blood_group: 'Z+' })],
    [400, await nabila('POST', '/users/u-nabila', { bio: 'new', name: ' ' })],
    [403, await nabila('POST', '/users/u-tanvir', { bio: 'new' })],
    [409, await nabila('PATCH', '/users/101/username', { username: 'Tanvir.H' })],
    [400, await nabila('PATCH', '/users/101/username', { username: '12345' })],
    [
      400,
      await nabila('POST', '/users/101/cover-photos', {
        current_photos: JSON.stringify(['a', 'b', 'c', 'd']),
      }),
    ],
  ] as const
  for (const [status, response] of refused) {
    expect(response.status).toBe(status)
    // A message is one capital letter, 3 to 290 characters without angle brackets, and a full
    // stop.
    expect(response.body.message).toMatch(/^[A-Z][^<>]{3,290}\.$/)
  }
  expect((await nabila('GET', '/auth/me')).result.user).toEqual(before)
  expect((await client.signIn('u-tanvir')).token).toBeTruthy()
})

test('an edited profile keeps what was not sent, and clears what was sent empty', async () => {
  const nabila = await client.signIn('u-nabila')
  const { cover_photos } = (await nabila('GET', '/auth/me')).result.user
  const form = new FormData()
  // Sent but empty, so it must be cleared; gender is not sent and must stay.
  form.set('bio', '')
  form.set('location', 'সিলেট')
  form.set('image', new File([new Uint8Array([1, 2, 3])], 'me.png', { type: 'image/png' }))
  const { result } = await nabila('POST', '/users/101', form)
  expect(result).toMatchObject({ location: 'সিলেট', gender: 'female' })
  expect(result.bio).toBeUndefined()
  expect(result.image).toMatch(/^http:\/\/localhost:\d+\/media\//)

  const covers = new FormData()
  // Drops the first of three covers. The two that stay keep their order in front, and the upload
  // brings the list back to 3.
  covers.set('current_photos', JSON.stringify(cover_photos.slice(1)))
  covers.set('cover_photos', new File([new Uint8Array([1])], 'new.png', { type: 'image/png' }))
  const edited = (await nabila('POST', '/users/101/cover-photos', covers)).result
  expect(edited.cover_photos.slice(0, 2)).toEqual(cover_photos.slice(1))
  expect(edited.cover_photos).toHaveLength(3)
})

test('blocking somebody hides the two from each other and ends their friendship', async () => {
  const [nabila, tanvir] = [await client.signIn('u-nabila'), await client.signIn('u-tanvir')]
  await nabila('POST', '/users/block', { blockedId: 'u-tanvir' })
  // Both directions are tried: the blocked person can't open the profile of the blocker, nor the
  // other way round. Following and friend requests fail with the same 404.
  expect((await tanvir('GET', '/users/u-nabila')).status).toBe(404)
  expect((await nabila('GET', '/users/102')).status).toBe(404)
  expect((await tanvir('POST', '/users/101/follow', {})).status).toBe(404)
  expect((await tanvir('POST', '/friendships/request', { userId: '101' })).status).toBe(404)
  const friends = await nabila('GET', '/friendships/friends')
  expect(idsOf(friends)).toEqual(['u-ayesha'])
})

test('blocking a person also blocks their chat, and unblocking the chat unblocks the person', async () => {
  const [nabila, ayesha] = [await client.signIn('u-nabila'), await client.signIn('u-ayesha')]
  // Fetches the list anew on each call, so it shows the present status of the chat.
  const chatOf = async (call: typeof nabila) => {
    const { result } = await call('GET', '/chats?limit=100')
    // Either person can be userA, so the two ids are sorted before they are compared. The ?.
    // covers chats that lack one of the two.
    const isTheirs = ({ userA, userB }: Record<string, { user_id: string }>) =>
      [userA?.user_id, userB?.user_id].sort().join() === 'u-ayesha,u-nabila'
    return result.chats.find(isTheirs)
  }
  const { id } = await chatOf(nabila)
  const write = () => ayesha('POST', `/chats/${id}/messages`, { content: 'Are you there?' })
  // Has to be written before the block, because the test later needs the id of an existing message
  // to try an edit.
  const { result: earlier } = await write()
  await nabila('POST', '/users/block', { blockedId: 'u-ayesha' })

  expect((await write()).status).toBe(403)
  const change = { content: 'Something nasty' }
  expect((await ayesha('PATCH', `/chats/messages/${earlier.id}`, change)).status).toBe(403)
  expect((await chatOf(nabila)).status).toBe('BLOCKED')
  const { userA, userB } = await chatOf(ayesha)
  // Picks the blocker's side of the chat as the blocked person gets it; the time of last activity
  // must be missing there.
  const seen = userA.user_id === 'u-nabila' ? userA : userB
  expect(seen.last_active_at).toBeUndefined()

  await nabila('PATCH', `/chats/${id}/unblock`, {})
  expect((await nabila('GET', '/users/u-ayesha')).status).toBe(200)
})

test('only the person who got a friend request can accept it, and the other one is notified', async () => {
  const [nabila, rafiq] = [await client.signIn('u-nabila'), await client.signIn('u-rafiq')]
  const [request] = (await nabila('GET', '/friendships/requests')).result
  expect(request).toMatchObject({ user_id: 'u-rafiq', friendship_status: 'pending_received' })
  const friendshipId = request.friendship_id
  // The sender tries first, while the request is still open, so the 403 is about who accepts.
  expect((await rafiq('PATCH', '/friendships/accept', { friendshipId })).status).toBe(403)
  await nabila('PATCH', '/friendships/accept', { friendshipId })
  // Accepting also makes the sender a follower of the person who accepted.
  expect((await rafiq('GET', '/users/u-nabila')).result).toMatchObject({
    friendship_status: 'friends',
    is_following: true,
  })
  const [notice] = (await rafiq('GET', '/notifications')).result
  expect(notice).toMatchObject({ type: 'FRIEND_REQUEST_ACCEPTED', actor: { user_id: 'u-nabila' } })

  expect((await nabila('POST', '/friendships/request', { userId: 'u-moushumi' })).status).toBe(403)
  expect((await nabila('GET', '/friendships/friends?userId=103')).status).toBe(403)
  const suggested = idsOf(await nabila('GET', '/users/suggestions?limit=10'))
  // Ten ids in a row, u-p241 to u-p250, so the order of the suggestions is checked too.
  expect(suggested).toEqual(Array.from({ length: 10 }, (_, index) => `u-p${241 + index}`))
})

test('a person is online for those who watch them until their last connection closes', async () => {
  const connect = async (person: string) => {
    const { token } = await client.signIn(person)
    const socket = io(client.server.address, { transports: ['websocket'], auth: { token } })
    await new Promise<void>((resolve) => socket.on('connect', resolve))
    return socket
  }
  const seen: boolean[] = []
  const nabila = await connect('u-nabila')
  // Resolves once at least count reports have arrived. It relies on the listener that fills seen
  // being added first, since listeners run in the order they were added.
  const sees = (count: number) =>
    new Promise<void>((resolve) => {
      nabila.on('presence_changed', () => seen.length >= count && resolve())
    })
  nabila.on('presence_changed', ({ isOnline }) => seen.push(isOnline))
  // Created before the watch begins, so no report can slip by before somebody waits for it.
  const changes = [sees(1), sees(2), sees(3)]
  nabila.emit('watch_presence', 'u-farzana')
  await changes[0]
  const [first, second] = [await connect('u-farzana'), await connect('u-farzana')]
  // Joining under another person's id must not add a report for the watcher; the final list would
  // show it.
  first.emit('join_user', 'u-nabila')
  first.emit('join_user', 103)
  await changes[1]
  second.emit('join_user', 'u-farzana')
  second.emit('watch_presence', 'u-farzana')
  // The second connection waits for a report of its own, which shows that the server has handled
  // its messages before the first one closes.
  await new Promise((resolve) => second.on('presence_changed', resolve))
  first.disconnect()
  second.disconnect()
  await changes[2]
  // Offline at the start, online once in spite of two connections, and offline only after both
  // have closed.
  expect(seen).toEqual([false, true, false])
  nabila.disconnect()
})
