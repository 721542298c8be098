import { startTestServer, type TestServer } from '../testClient'

let test_: TestServer
beforeAll(async () => {
  test_ = await startTestServer()
})
beforeEach(() => test_.reset())
afterAll(() => test_.close())

type Shown = Record<string, unknown> & { post_id: string }

test('the list of short videos ends without repetitions, and every eighth one is sponsored', async () => {
  const { token } = await test_.as('u-nabila')
  const seen: Shown[] = []
  for (let page = [{} as Shown]; page.length; seen.push(...page)) {
    const without = seen.map(({ post_id }) => post_id).join(',')
    const path = `/api/v2/posts/feels?limit=16&excludePostIds=${without}`
    page = (await test_.send('GET', path, undefined, { authorization: `Bearer ${token}` })).result
  }
  expect(seen.length).toBeGreaterThanOrEqual(40)
  expect(new Set(seen.map(({ post_id }) => post_id)).size).toBe(seen.length)
  expect(seen.slice(0, 16).flatMap(({ isSponsored }, at) => (isSponsored ? [at] : []))).toEqual([
    7, 15,
  ])
})

test('a sound names its videos, takes claims, and can be paused by the staff', async () => {
  const nabila = await test_.as('u-nabila')
  const list = await test_.call('GET', '/music/list?limit=50')
  expect([list.result.length, list.body.hasMore]).toEqual([50, true])
  const found = await test_.call('GET', '/music?search=flute&q=flute')
  expect([found.result[0].title, found.body.hasMore]).toEqual(['River flute at dusk', false])

  const details = await test_.call('GET', '/music/so-1/detail')
  expect(details.result).toMatchObject({
    music: { is_original_audio: true, sourcePost: { content: expect.any(String) } },
    usageCount: 1,
    usagePosts: [{ post_id: 'do-2' }],
  })

  expect((await nabila('POST', '/music/1/claim', { reason: 'I like it' })).status).toBe(400)
  expect((await test_.call('POST', '/music/1/claim', {})).status).toBe(401)
  expect((await nabila('POST', '/music/1/claim', { reason: 'I own this audio' })).status).toBe(200)
  await test_.send('PATCH', '/control/records/sound/so-1', { status: 'PAUSED' })
  expect((await test_.call('GET', '/posts/do-2')).result.music.status).toBe('PAUSED')
})

test.each([
  ['its id', { musicId: 'so-2' }],
  ['its address', { musicUrl: undefined }],
])('a new video names the sound that was chosen by %s', async (_name, fields) => {
  const nabila = await test_.as('u-nabila')
  const [, second] = (await test_.call('GET', '/music/list?limit=2')).result
  const form = new FormData()
  form.set('content', 'Danced to this')
  for (const [name, value] of Object.entries(fields)) form.set(name, value ?? second.audio_url)
  const authorization = `Bearer ${nabila.token}`
  const { result } = await test_.send('POST', '/api/v2/posts', form, { authorization })
  expect(result.music).toMatchObject({ title: second.title })
})
