/*
 * Tests the server from outside, over real connections. The first two groups start a bare
 * `ApiServer` with a few echo calls, to look at encryption and at the refusal of bad requests
 * without any feature involved. The last group starts the full test server, plants faults through
 * /control/faults and checks both the answer and whether the call still took effect.
 */
import { request } from 'node:http'
import { startTestServer, type TestServer } from '../testClient'
import { ApiServer } from './apiServer'
import { decrypt, deviceSignature, encrypt, requestKeyId, responseKeyId } from './encryption'

/**
 * Serves both directions, so requests and replies differ in these tests only by their key id.
 */
const passphrase = 'A'.repeat(43)

describe('sealed bodies', () => {
  const api = new ApiServer({ client: passphrase, server: passphrase }, { posts: 0, chats: 0 })
  api.post('v2/echo', { allowsGuests: true }, (call) => call.fields)
  let url = ''
  beforeAll(async () => {
    // Port 0 lets the system pick a free port; `listen` returns the address with the real one.
    url = await api.http.listen({ port: 0, host: '127.0.0.1' })
  })
  afterAll(() => api.http.close())

  const post = async (payload: object) => {
    const response = await fetch(`${url}/api/v2/echo`, {
      method: 'POST',
      headers: { 'x-tarnivel-v2-encrypted': '1', 'content-type': 'application/json' },
      body: JSON.stringify(payload),
    })
    // Decrypts refusals as well, so a refusal sent as plain text would make the test fail here.
    const text = decrypt(await response.json(), responseKeyId, passphrase)
    return { status: response.status, body: JSON.parse(text) }
  }

  test('have the format that the app writes and reads', () => {
    // The IV is fixed so that encrypting gives the same output on every run and can be compared
    // with constants.
    const iv = Buffer.alloc(16)
    const expected = [
      [
        encrypt('{"a":"আ"}', requestKeyId, passphrase, iv),
        'aubrxRPQP2eRAS87UQeJRg==',
        '0WoWUuBCi1dcSEkzVmnMWiAyWSeDVuSNacNpimR63Wc=',
      ],
      [
        encrypt('{"success":true}', responseKeyId, passphrase, iv),
        'oVdhxBBgPGeEKC1Gda6WF4d1roV24r5LYCMk7WEbHug=',
        'RqAOHevINSWlaCkX6mBLNx1v+i91/TE0AZ8Agt/v89E=',
      ],
    ] as const
    for (const [sealed, payload, mac] of expected) expect(sealed).toMatchObject({ payload, mac })
    expect(deviceSignature('rn-abc', '1700000000000', passphrase)).toBe(
      '2a8508410cf5bb65bba124f0c937e6f6ff6e955f6d47f77bc7ad91c42649c4cc',
    )
  })

  test('are decrypted in requests and encrypted in replies, also in refusals', async () => {
    const sealed = encrypt('{"a":"আ"}', requestKeyId, passphrase)
    expect((await post(sealed)).body.responseObject).toEqual({ a: 'আ' })

    // This code belongs to a different text, so it does not match the payload it is paired with
    // below.
    const mac = encrypt('{"a":"b"}', requestKeyId, passphrase).mac
    // In turn: a body that is not encrypted, one with the wrong code, and one encrypted with
    // another passphrase.
    const refused = [
      await post({ a: 'plain' }),
      await post({ ...sealed, mac }),
      await post(encrypt('{}', requestKeyId, 'another passphrase')),
    ]
    for (const { status, body } of refused) {
      expect(status).toBe(400)
      expect(body).toEqual({ success: false, message: expect.any(String) })
    }
  })
})

describe('unsafe and malformed requests', () => {
  const api = new ApiServer({ client: passphrase, server: passphrase }, { posts: 0, chats: 0 })
  api.control('POST', '/echo', () => 'done')
  api.post('/echo', { allowsGuests: true }, (call) => call.fields)
  let url = ''
  beforeAll(async () => {
    url = await api.http.listen({ port: 0, host: '127.0.0.1' })
  })
  afterAll(() => api.http.close())

  /** Uses `http.request`, as `fetch` cannot set the `host` header. */
  const statusOf = (path: string, headers: Record<string, string>, body = '') =>
    new Promise((resolve, reject) => {
      // The connection goes to the real address of the server, while the `host` header may claim
      // any name.
      const clientRequest = request(url + path, { method: 'POST', headers }, (response) => {
        // Nobody reads the body, so it is drained; otherwise the response would not end and its
        // connection would stay busy.
        response.resume()
        resolve(response.statusCode)
      })
      clientRequest.on('error', reject).end(body)
    })

  test.each([
    ['a program on this machine', 'localhost:4000', undefined, 200],
    ['a page of this server', '[::1]:4000', 'http://[::1]:4000', 200],
    ['a page of another server', 'localhost:4000', 'http://a.example', 403],
    ['a page whose name leads to this machine', 'a.example:4000', 'http://a.example:4000', 403],
  ])(
    'only programs and pages of this machine may use /control: %s',
    async (_, host, origin, status) => {
      // Programs send no `origin`. Spreading undefined adds no header, so that case stays without
      // one.
      expect(await statusOf('/control/echo', { host, ...(origin && { origin }) })).toBe(status)
    },
  )

  test.each([
    ['does not say where its parts end', '', 'x'],
    ['was cut off', '; boundary=b', '--b\r\nContent-Disposition: form-data; name="a"\r\n\r\nHe'],
    [
      'has a part without a name',
      '; boundary=b',
      '--b\r\nContent-Disposition: form-data\r\n\r\nHe\r\n--b--\r\n',
    ],
  ])('a form that %s is refused', async (_, boundary, body) => {
    // In the first case the boundary is missing from the header altogether.
    const headers = { 'content-type': `multipart/form-data${boundary}` }
    expect(await statusOf('/api/v1/echo', headers, body)).toBe(400)
  })
})

describe('faults on demand', () => {
  let client: TestServer
  beforeAll(async () => {
    client = await startTestServer()
  })
  afterAll(() => client.close())
  // A fault that did not strike would otherwise hit a later test.
  afterEach(() => client.send('DELETE', '/control/faults'))

  const path = '/api/v1/users/u-tanvir/follow'
  // `fault` is spread last, so a test can replace the default path.
  const add = (fault: object) => client.send('POST', '/control/faults', { path, ...fault })
  const isFollowing = async (call: Awaited<ReturnType<TestServer['signIn']>>) =>
    (await call('GET', '/users/u-tanvir')).result.is_following

  test.each([
    { fault: { do: 'status', status: 503 }, status: 503, body: '', isDone: false },
    {
      fault: { do: 'status', status: 409, message: 'Taken' },
      status: 409,
      body: { success: false, message: 'Taken' },
      isDone: false,
    },
    {
      fault: { do: 'refuse', message: 'Not now' },
      status: 200,
      body: { success: false, message: 'Not now' },
      isDone: false,
    },
    { fault: { do: 'html' }, status: 200, body: expect.stringContaining('<html'), isDone: false },
    { fault: { do: 'lost' }, status: 504, body: '', isDone: true },
    { fault: { do: 'late', delayMs: 30 }, status: 200, isDone: true },
  ])('$fault.do answers $status', async ({ fault, status, body, isDone }) => {
    // `isDone` tells whether the follow took effect. Faults that answer in place of the handler
    // leave it undone, while "lost" and "late" strike after the handler has run.
    await client.reset()
    const rafiq = await client.signIn('u-sumaiya')
    // Makes sure that the person is not followed at the start, whatever the sample data says. The
    // fault is limited to POST.
    await rafiq('DELETE', '/users/u-tanvir/follow')
    await add({ ...fault, method: 'POST' })
    const response = await rafiq('POST', '/users/u-tanvir/follow')
    expect(response.status).toBe(status)
    // The "late" case names no body, so only its status is compared.
    if (body !== undefined) expect(response.body).toEqual(body)
    expect(await isFollowing(rafiq)).toBe(isDone)
    // The fault is used up after one strike, so trying again succeeds.
    expect((await rafiq('POST', '/users/u-tanvir/follow')).body.success).toBe(true)
  })

  test('strike only the calls they are meant for', async () => {
    const [tanvir, nabila] = [await client.signIn('u-tanvir'), await client.signIn('u-nabila')]
    await add({ path: '/api/v1/users/*/follow', do: 'status', person: 'u-nabila', after: 1 })
    // The first call is by another person, and `after: 1` lets the first matching one of Nabila
    // pass. Her GET has another path and does not count. Her next follow gets the default status
    // 500, and the last one passes as the fault is spent.
    const statuses = [
      await tanvir('POST', '/users/u-arif/follow'),
      await nabila('POST', '/users/u-arif/follow'),
      await nabila('GET', '/users/u-arif'),
      await nabila('POST', '/users/u-arif/follow'),
      await nabila('POST', '/users/u-arif/follow'),
    ].map(({ status }) => status)
    expect(statuses).toEqual([200, 200, 200, 500, 200])
    expect((await client.send('GET', '/control/faults')).result).toMatchObject([{ hits: 1 }])
  })

  test('a held call answers at once, but its record comes later', async () => {
    const [jahid, nabila] = [await client.signIn('u-jahid'), await client.signIn('u-nabila')]
    await add({ path: '/api/v1/friendships/request', do: 'hold', delayMs: 150 })
    const { result } = await jahid('POST', '/friendships/request', { userId: 'u-nabila' })
    // The reply already names the new record, though the other person cannot see it yet.
    expect(result.friendship_id).toBeGreaterThan(0)
    const asked = async () =>
      (await nabila('GET', '/friendships/requests')).result.map(
        ({ friendship_id }: { friendship_id: number }) => friendship_id,
      )
    expect(await asked()).not.toContain(result.friendship_id)
    // Waits well beyond the 150 ms of the fault, so that the delayed effect has run.
    await new Promise((resolve) => setTimeout(resolve, 250))
    expect(await asked()).toContain(result.friendship_id)
  })
})
