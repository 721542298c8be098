/*
 * Tests the short videos and their sounds through real calls to one started test server. The
 * server is shared by all tests here, so its data is reset before each one; otherwise a claim or a
 * paused sound would leak into the next test.
 */
import { startTestServer, type TestServer } from '../testClient'

let client: TestServer
beforeAll(async () => {
  client = await startTestServer()
})
beforeEach(() => client.reset())
afterAll(() => client.close())

type Shown = Record<string, unknown> & { post_id: string }

test('the list of short videos ends without repetitions, and every eighth one is sponsored', async () => {
  const { token } = await client.signIn('u-nabila')
  const seen: Shown[] = []
  // The placeholder page only gets the loop past its first check. The body replaces it before
  // `seen.push` runs, so it is never collected; an empty page adds nothing and ends the loop.
  for (let page = [{} as Shown]; page.length; seen.push(...page)) {
    const seenIds = seen.map(({ post_id }) => post_id).join(',')
    const path = `/api/v2/posts/feels?limit=16&excludePostIds=${seenIds}`
    page = (await client.send('GET', path, undefined, { authorization: `Bearer ${token}` })).result
  }
  // These indexes count from zero: 7 and 15 are the eighth and the sixteenth video.
  expect(seen.length).toBeGreaterThanOrEqual(40)
  expect(new Set(seen.map(({ post_id }) => post_id)).size).toBe(seen.length)
  expect(
    seen.slice(0, 16).flatMap(({ isSponsored }, index) => (isSponsored ? [index] : [])),
  ).toEqual([7, 15])
})

test('a sound names its videos, takes claims, and can be paused by the staff', async () => {
  const nabila = await client.signIn('u-nabila')
  const list = await client.call('GET', '/music/list?limit=50')
  expect([list.result.length, list.body.hasMore]).toEqual([50, true])
  const found = await client.call('GET', '/music?search=flute&q=flute')
  expect([found.result[0].title, found.body.hasMore]).toEqual(['River flute at dusk', false])

  const details = await client.call('GET', '/music/so-1/detail')
  expect(details.result).toMatchObject({
    music: { is_original_audio: true, sourcePost: { content: expect.any(String) } },
    usageCount: 1,
    usagePosts: [{ post_id: 'do-2' }],
  })

  // A reason outside the fixed list is refused with 400, and a guest with 401. The number 1 and
  // "so-1" name the same sound.
  expect((await nabila('POST', '/music/1/claim', { reason: 'I like it' })).status).toBe(400)
  expect((await client.call('POST', '/music/1/claim', {})).status).toBe(401)
  expect((await nabila('POST', '/music/1/claim', { reason: 'I own this audio' })).status).toBe(200)
  await client.send('PATCH', '/control/records/sound/so-1', { status: 'PAUSED' })
  expect((await client.call('GET', '/posts/do-2')).result.music.status).toBe('PAUSED')
})

test.each([
  ['its id', { musicId: 'so-2' }],
  ['its address', { musicUrl: undefined }],
])('a new video names the sound that was chosen by %s', async (_name, fields) => {
  const nabila = await client.signIn('u-nabila')
  const [, second] = (await client.call('GET', '/music/list?limit=2')).result
  const form = new FormData()
  form.set('content', 'Danced to this')
  // The address is known only once the server runs, while the table is built earlier. An undefined
  // value therefore stands for the address of the second listed sound.
  for (const [name, value] of Object.entries(fields)) form.set(name, value ?? second.audio_url)
  const authorization = `Bearer ${nabila.token}`
  const { result } = await client.send('POST', '/api/v2/posts', form, { authorization })
  expect(result.music).toMatchObject({ title: second.title })
})
