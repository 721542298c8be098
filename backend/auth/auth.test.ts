/*
 * Tests signing in, devices, registration and resetting the password over HTTP and sockets,
 * against one running server. The state is reset before each test, so the tests don't depend on
 * each other, but within a test the order of the requests matters: sessions, codes and counted
 * attempts carry over from one step to the next. Socket tests begin to listen before the request
 * that causes the event.
 */
import { io, type Socket } from 'socket.io-client'
import { deviceHeaders, startTestServer, type TestServer } from '../testClient'

let client: TestServer
/**
 * Collected so that they can be disconnected before the server closes, even after a failed test.
 */
const sockets: Socket[] = []

beforeAll(async () => {
  client = await startTestServer()
})
beforeEach(() => client.reset())
afterAll(async () => {
  for (const socket of sockets) socket.disconnect()
  await client.close()
})

const email = 'tanvir.h@tarnivel.test'
const bearer = (token: string) => ({ authorization: `Bearer ${token}` })
/**
 * The number makes the device id: `phone(1)` is `rn-1`, the id that the device test later removes.
 */
const phone = (number: number) => deviceHeaders({ id: `rn-${number}`, name: `Phone ${number}` })

/**
 * Without a token the socket belongs to nobody, like that of a device still waiting for approval.
 */
async function connect(token?: string) {
  const socket = io(client.server.address, { transports: ['websocket'], auth: { token } })
  sockets.push(socket)
  await new Promise<void>((resolve) => socket.on('connect', resolve))
  return socket
}
/**
 * Call it before the action that triggers the event and await it afterwards; an event that comes
 * before the listener is missed.
 */
const nextEvent = (socket: Socket, event: string) =>
  new Promise<Record<string, unknown>>((resolve) => socket.once(event, resolve))

test('a session can be refreshed until it is ended, even if a response was lost', async () => {
  const login = { email, password: 'tarnivel1' }
  const { result: first } = await client.call('POST', '/auth/login', login)
  const refresh = (refreshToken: string) => client.call('POST', '/auth/refresh', { refreshToken })
  const me = (token: string) => client.call('GET', '/auth/me', undefined, bearer(token))

  // Stands for a response that never arrived: the app still holds the first refresh token and
  // sends it again on the next line. Both answers must then be usable.
  const { result: lost } = await refresh(first.refreshToken)
  const { result: second } = await refresh(first.refreshToken)
  expect(second.refreshToken).not.toBe(first.refreshToken)
  // The token from the lost response still works too, although a second one was issued after it.
  expect((await refresh(lost.refreshToken)).status).toBe(200)
  expect((await me(second.token)).result.user.email).toBe(email)

  // Expires just the access token, so the session goes on with a refresh.
  await client.send('POST', '/control/expire', { person: 'u-tanvir', what: 'access' })
  expect(await me(second.token)).toMatchObject({ status: 401, body: { message: 'Token expired' } })
  const { result: third } = await refresh(second.refreshToken)
  expect((await me(third.token)).status).toBe(200)

  // Now the refresh token is expired as well, and the person has to sign in again.
  await client.send('POST', '/control/expire', { person: 'u-tanvir', what: 'all' })
  expect(await refresh(third.refreshToken)).toMatchObject({
    status: 401,
    body: { message: 'Refresh token expired' },
  })
  // A request without a token gets another message than one with an expired token, so the two
  // cases can be told apart.
  expect(await client.call('GET', '/auth/me')).toMatchObject({
    status: 401,
    body: { message: 'Please sign in first' },
  })
})

test('after ten wrong passwords, codes or PINs even the right one is refused', async () => {
  const nabila = await client.signIn('u-nabila')
  const account = { email: 'nabila.k@tarnivel.test' }
  // A fresh code must exist, or the right one would be refused for its absence and not for the
  // number of attempts.
  await client.call('POST', '/auth/send-otp', account)
  await nabila('POST', '/users/app-lock', { passcode: '246810' })
  // Each case has a name, a wrong attempt and the right one.
  const cases: [string, () => Promise<{ status: number }>, () => Promise<{ status: number }>][] = [
    [
      'password',
      () => client.call('POST', '/auth/login', { ...account, password: 'guess' }),
      () => client.call('POST', '/auth/login', { ...account, password: 'tarnivel1' }),
    ],
    [
      'code',
      () => client.call('POST', '/auth/verify-otp', { ...account, otp: '000000' }),
      () => client.call('POST', '/auth/verify-otp', { ...account, otp: '123456' }),
    ],
    [
      'PIN',
      () => nabila('POST', '/users/app-lock/verify', { passcode: '000000' }),
      () => nabila('POST', '/users/app-lock/verify', { passcode: '246810' }),
    ],
  ]
  for (const [name, enterWrong, enterRight] of cases) {
    const statuses = []
    // One after the other, since the position counts: the tenth wrong attempt, at index 9, still
    // gets 400 and the eleventh gets 429.
    for (let count = 0; count < 11; count += 1) statuses.push((await enterWrong()).status)
    // The name is part of the comparison so that a failure shows which case it was.
    expect([name, statuses[9], statuses[10], (await enterRight()).status]).toEqual([
      name,
      400,
      429,
      429,
    ])
  }
})

test('a new device waits until a trusted one approves it', async () => {
  const login = (number: number) =>
    client.call('POST', '/auth/login', { email, password: 'tarnivel1' }, phone(number))
  // Phone 1 gets in without approval and is the trusted device from here on.
  const { result: trusted } = await login(1)
  const socket = await connect(trusted.token)
  socket.emit('join_user', 'u-tanvir')
  const requested = nextEvent(socket, 'device_approval_requested')

  const { result: challenge } = await login(2)
  expect(challenge).toMatchObject({ requiresApproval: true, approvalStatus: 'PENDING' })
  // The challenge must not contain a session, or the approval would be pointless.
  expect(challenge.token).toBeUndefined()
  const { requestToken } = challenge
  expect(await requested).toMatchObject({ requestToken, deviceName: 'Phone 2' })

  // Phone 2 has no session yet, so it listens with nothing but the request token.
  const waiting = await connect()
  waiting.emit('join_device_approval_request', requestToken)
  const decided = nextEvent(waiting, 'device_approval_status_changed')
  const approve = (token: string) =>
    client.call('POST', '/auth/device-approvals/approve', { requestToken }, bearer(token))
  // Knowing the request token is not enough: another person's session cannot approve it.
  expect((await approve((await client.signIn('u-farzana')).token)).status).toBe(404)
  // Signing in again while waiting returns the same request and does not create a second one.
  expect((await login(2)).result.requestToken).toBe(requestToken)
  expect((await approve(trusted.token)).status).toBe(200)
  // `toEqual` allows no further fields, so the event is shown to carry no session.
  expect(await decided).toEqual({ requestToken, status: 'APPROVED' })

  // The approval itself signs nobody in: phone 2 repeats its login and now gets a session.
  const { result: second } = await login(2)
  expect(second.user.user_id).toBe('u-tanvir')
  // The approval was for one device, so a third phone has to wait as well.
  expect((await login(3)).result.requiresApproval).toBe(true)

  const closed = nextEvent(socket, 'disconnect')
  // Removing phone 1 from phone 2 closes its socket and ends its session at once.
  await client.call('DELETE', '/auth/devices/rn-1', undefined, bearer(second.token))
  await closed
  expect((await client.call('GET', '/auth/me', undefined, bearer(trusted.token))).status).toBe(401)
  // A removed device is not trusted again by the right password alone.
  expect((await login(1)).result.requiresApproval).toBe(true)
})

test('a registration leads from the code to a complete profile', async () => {
  // The password has exactly six characters with its spaces, the shortest length allowed.
  const account = { phoneNumber: '01712345678', password: ' six  ' }
  const post = (path: string, more = {}) => client.call('POST', path, { ...account, ...more })
  const verify = (otp: string) => post('/auth/signup-v2/verify-otp', { otp })
  // Even the right code fails as long as none was requested.
  expect((await verify('123456')).status).toBe(400)
  expect((await post('/auth/signup-v2/check')).result).toEqual({ needsOtp: true })
  // A wrong attempt does not use up the code: the right one works on the next line.
  expect((await verify('654321')).status).toBe(400)
  const { result: session } = await verify('123456')
  expect(session.user).toMatchObject({ isProfileComplete: false, phone_number: '+8801712345678' })

  const form = new FormData()
  const fields = { name: 'Mitu Rahman', date_of_birth: '2001-03-05', blood_group: 'AB+' }
  for (const [name, value] of Object.entries(fields)) form.set(name, value)
  const { result } = await client.call('POST', '/users/sync', form, bearer(session.token))
  // The later `date_of_birth` replaces the one from `fields`: a plain date is sent, and a time at
  // noon UTC comes back.
  expect(result.user).toMatchObject({
    ...fields,
    id: session.user.id,
    isProfileComplete: true,
    date_of_birth: '2001-03-05T12:00:00.000Z',
  })
  expect((await post('/auth/signup-v2/check')).result).toEqual({ exists: true })
  // The password without its spaces is a different one, which shows that it was not trimmed when
  // it was stored.
  expect((await post('/auth/login', { password: 'six' })).status).toBe(400)
  expect((await post('/auth/login')).status).toBe(200)
})

test('resetting the password needs the code and ends all sessions of the account', async () => {
  const nabila = await client.signIn('u-nabila')
  const account = { email: 'nabila.k@tarnivel.test' }
  const reset = (otp: string) =>
    client.call('POST', '/auth/reset-password', { ...account, otp, newPassword: 'another1' })
  const requestCode = (contact: object) => client.call('POST', '/auth/forgot-password', contact)

  // Both answers must be equal, or the route would reveal which addresses have an account.
  expect(await requestCode(account)).toEqual(await requestCode({ email: 'nobody@tarnivel.test' }))
  expect((await reset('000000')).status).toBe(400)
  // A failed reset leaves the session alive; the successful one below ends it.
  expect((await nabila('GET', '/auth/me')).status).toBe(200)
  expect((await reset('123456')).status).toBe(200)
  expect((await nabila('GET', '/auth/me')).status).toBe(401)
  // The same code a second time is refused, since the reset used it up.
  expect((await reset('123456')).status).toBe(400)

  const codes = []
  // Five requests a minute are allowed and the sixth is refused. The request at the beginning of
  // this test no longer counts, because the reset cleared the list of sent codes.
  for (let number = 1; number <= 6; number += 1) codes.push((await requestCode(account)).status)
  expect(codes).toEqual([200, 200, 200, 200, 200, 429])
})
