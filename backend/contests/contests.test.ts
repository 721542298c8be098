/*
 * Tests the contest routes through a running test server: submission, approval by the staff, and
 * the ranking. The server is shared by all tests here, and its data is reset before each one, so a
 * contest submitted in one test does not show up in the next. The expected ids and ranks come from
 * the sample data.
 */
import { startTestServer, type TestServer } from '../testClient'

let client: TestServer
beforeAll(async () => {
  client = await startTestServer()
})
beforeEach(() => client.send('POST', '/control/reset', { posts: 120 }))
afterAll(() => client.close())

type Shown = Record<string, unknown> & { id: string; post_id: string }
const idsOf = (response: { result: Shown[] }) => response.result.map(({ id }) => id)

/**
 * Fills in a form that is valid in itself, ending 25 hours from now, so a test names just the
 * fields it wants to change.
 */
const contest = (fields: Record<string, string> = {}) => {
  const form = new FormData()
  const allFields = {
    title: 'Windows',
    description: 'Yours, from inside.',
    phone: '1',
    endDate: new Date(Date.now() + 90_000_000).toISOString(),
    allowedTypes: 'VIDEO',
    prizes: '[{"rank":"1","description":"A curtain"}]',
    ...fields,
  }
  for (const [name, value] of Object.entries(allFields)) form.append(name, value)
  return form
}

test('a new contest is visible only to its creator until the staff approves it', async () => {
  const [tanvir, nabila] = [await client.signIn('u-tanvir'), await client.signIn('u-nabila')]
  const { id } = (await tanvir('POST', '/contests', contest())).result
  // Newest first, so the new contest precedes the sample one by the same creator.
  expect(idsOf(await tanvir('GET', '/contests?status=PENDING'))).toEqual([id, 'co-ghats'])
  expect(idsOf(await nabila('GET', '/contests?status=PENDING'))).toEqual(['co-pitha'])
  expect((await nabila('GET', `/contests/${id}`)).status).toBe(404)

  const approved = { status: 'APPROVED' }
  // "last" addresses the contest just submitted. The status change is also what triggers the
  // notice checked below.
  expect((await client.send('PATCH', '/control/records/contest/last', approved)).status).toBe(200)
  expect(idsOf(await client.call('GET', '/contests?status=APPROVED'))).toContain(id)
  expect((await tanvir('GET', '/notifications?limit=1')).result[0].type).toBe('CONTEST_APPROVED')
})

test.each`
  person        | fields                                     | status
  ${'u-nabila'} | ${{}}                                      | ${403}
  ${'u-nabila'} | ${{ pageId: '103' }}                       | ${200}
  ${'u-nabila'} | ${{ pageId: '304' }}                       | ${403}
  ${'u-tanvir'} | ${{ pageId: '103' }}                       | ${403}
  ${'u-tanvir'} | ${{ prizes: '[]' }}                        | ${400}
  ${'u-tanvir'} | ${{ endDate: '2026-01-01T00:00:00.000Z' }} | ${400}
`('$person submits a contest with $fields: $status', async ({ person, fields, status }) => {
  const call = await client.signIn(person)
  expect((await call('POST', '/contests', contest(fields))).status).toBe(status)
})

test('the ranking includes the rank of the viewer, and new entries without a rank', async () => {
  const nabila = await client.signIn('u-nabila')
  const ranking = async (query = '') =>
    (await nabila('GET', `/contests/co-rain/leaderboard?limit=100${query}`)).result
  // What is left beside the items is the viewer's own rank, compared as a whole further down.
  const { items, ...viewerEntry } = await ranking()
  // Twelve ranked entries come first, then two that have no rank yet.
  expect(items.map(({ contestRank }: Shown) => contestRank)).toEqual([
    ...Array.from({ length: 12 }, (_, index) => index + 1),
    undefined,
    undefined,
  ])
  expect(viewerEntry).toEqual({ viewerPosition: 3, viewerEntryPostId: 'po-rain-3' })
  // Viewed as the page, the person's own entry no longer counts as the viewer's.
  expect((await ranking('&viewerPageId=103')).viewerPosition).toBeUndefined()
  expect((await nabila('GET', '/contests/co-rain')).result).toMatchObject(viewerEntry)
})
