import { startTestServer, type TestServer } from '../testClient'

let client: TestServer
beforeAll(async () => {
  client = await startTestServer()
})
beforeEach(() => client.send('POST', '/control/reset', { posts: 300 }))
afterAll(() => client.close())

type Caller = Awaited<ReturnType<TestServer['signIn']>>

const day = (offset = 0) =>
  `${new Date(Date.now() + 6 * 3_600_000 + offset * 86_400_000).toISOString().slice(0, 10)}T12:00:00.000Z`

/** A week at 100 taka a day: 805 with tax. */
const order = (fields: object = {}) => ({
  campaignId: 'ad_1',
  postId: 'po-sunset',
  goal: 'followers',
  cta: 'FOLLOW',
  startDate: day(),
  endDate: day(6),
  dailyBudget: 100,
  placements: ['feed'],
  targeting: { locationName: 'Dhaka' },
  ...fields,
})
const pay = (call: Caller, fields?: object) => call('POST', '/ads/checkout', order(fields))
const available = async (call: Caller, page = '') =>
  (await call('GET', `/wallet/overview${page && `?pageId=${page}`}`)).result.balance.available
const sponsoredFor = async (call: Caller) => (await call('GET', '/feed?limit=12')).result.at(-1)
const find = async (call: Caller, id = 'ad_1') =>
  (await call('GET', '/ads/campaigns')).result.find(
    ({ backendCampaignId }: { backendCampaignId: string }) => backendCampaignId === id,
  )

test('a campaign is shown to others, counts their views and clicks, and refunds the unused budget', async () => {
  const [nabila, tanvir] = [await client.signIn('u-nabila'), await client.signIn('u-tanvir')]
  expect((await pay(nabila)).result).toMatchObject({ paymentMode: 'wallet', status: 'running' })
  expect(await available(nabila)).toBe(36.95)

  expect((await sponsoredFor(nabila)).post_id).not.toBe('po-sunset')
  const { post_id, isSponsored, sponsoredMeta } = await sponsoredFor(tanvir)
  expect([post_id, isSponsored, sponsoredMeta.ctaLabel]).toEqual(['po-sunset', true, 'Follow'])

  const rivers = (await tanvir('GET', '/feed?categoryIds=rivers')).result
  expect(rivers.map((post: { post_id: string }) => post.post_id)).toContain('po-sunset')

  const { campaignId } = sponsoredMeta
  const events = ['impression', 'impression', 'click', 'follow'].map((type) => ({
    type,
    campaignId,
  }))
  // The second impression by the same viewer does not count.
  expect((await tanvir('POST', '/ads/events', { events })).result).toEqual({ accepted: 3 })
  expect((await nabila('POST', '/ads/events', { events })).result).toEqual({ accepted: 0 })
  const counts = { impressions: 1, uniqueImpressions: 1, clicks: 1, follows: 1 }
  expect((await find(nabila)).stats).toMatchObject({ ...counts, guaranteedImpressions: 16_100 })
  const [notice] = (await nabila('GET', '/notifications')).result
  expect(notice).toMatchObject({ type: 'AD_CAMPAIGN_ACTIVITY', post_id: 'po-sunset' })

  const stop = () => nabila('PATCH', `/ads/campaigns/${campaignId}`, { action: 'stop' })
  expect([(await stop()).status, (await stop()).status]).toEqual([200, 200])
  expect(await available(nabila)).toBe(44.99)
  const resumed = await nabila('PATCH', `/ads/campaigns/${campaignId}`, { action: 'resume' })
  expect(resumed.status).toBe(400)
  expect((await sponsoredFor(tanvir)).post_id).not.toBe('po-sunset')
})

test('a campaign is shown from its first day on, which can be moved until then', async () => {
  const [nabila, tanvir] = [await client.signIn('u-nabila'), await client.signIn('u-tanvir')]
  const book = (startDate: string) => pay(nabila, { startDate, endDate: day(8) })
  const { campaignId } = (await book(day(7))).result
  expect((await sponsoredFor(tanvir)).post_id).not.toBe('po-sunset')
  const events = [{ type: 'impression', campaignId }]
  expect((await tanvir('POST', '/ads/events', { events })).result).toEqual({ accepted: 0 })

  expect((await book(day(6))).status).toBe(200)
  await book(day())
  expect((await sponsoredFor(tanvir)).post_id).toBe('po-sunset')
  expect((await book(day(-1))).status).toBe(400)
})

test('changing a campaign costs only what exceeds the amount already paid', async () => {
  const nabila = await client.signIn('u-nabila')
  for (const [dailyBudget, balance] of [
    [100, 36.95],
    [100, 36.95],
    [200, 28.9],
    [100, 28.9],
  ]) {
    await pay(nabila, { dailyBudget })
    expect(await available(nabila)).toBe(balance)
  }
  expect((await pay(nabila, { dailyBudget: 900 })).result.paymentMode).toBe('hosted')
  expect(await find(nabila)).toMatchObject({ status: 'running', dailyBudget: 100 })
})

test('a campaign waits for payment if the balance is too low, and can be paid after a recharge', async () => {
  const farzana = await client.signIn('u-farzana')
  const postId = (await farzana('GET', '/posts/user/u-farzana')).result.find(
    ({ visibility }: { visibility: string }) => visibility === 'PUBLIC',
  ).post_id
  const unpaid = await pay(farzana, { postId, dailyBudget: 300 })
  expect(unpaid.result).toMatchObject({ paymentMode: 'hosted', status: 'pending_payment' })
  expect(await find(farzana)).toMatchObject({
    status: 'pending_payment',
    checkoutUrl: expect.any(String),
  })

  const { checkoutUrl } = (await farzana('POST', '/wallet/topup/checkout', { amount: 50 })).result
  await farzana('POST', `/pay/${checkoutUrl.split('/').pop()}`, { action: 'pay' })
  expect((await pay(farzana, { postId, dailyBudget: 300 })).result.status).toBe('running')
  expect(await available(farzana)).toBe(38.35)
})

test('a page pays for its posts', async () => {
  const nabila = await client.signIn('u-nabila')
  await pay(nabila, { postId: 'po-kacchi' })
  expect([await available(nabila), await available(nabila, 'pg-rannaghor')]).toEqual([45, 16.95])
})

test.each([
  ["somebody else's post", { postId: 'po-monsoon' }, 403],
  ['a post for friends', { postId: 'po-friends' }, 400],
  ['a removed post', { postId: 'po-removed' }, 400],
  ['a day that is over', { startDate: day(-1) }, 400],
  ['a budget below the limit', { dailyBudget: 1 }, 400],
  ['a place that nobody knows', { placements: ['feed', 'moon'] }, 400],
  ['a button without a real link', { cta: 'SHOP_NOW', ctaUrl: 'https://hello world' }, 400],
  ['a campaign that is over', { campaignId: 'ad_sample_1', postId: 'po-day-149' }, 409],
])('%s costs nothing: it is refused', async (_, fields, status) => {
  const nabila = await client.signIn('u-nabila')
  expect((await pay(nabila, fields)).status).toBe(status)
  expect(await available(nabila)).toBe(45)
})

test('Nabila has a campaign in each status, and one of her page', async () => {
  const nabila = await client.signIn('u-nabila')
  const campaigns = (await nabila('GET', '/ads/campaigns')).result
  expect(campaigns.map(({ status }: { status: string }) => status).sort()).toEqual([
    'completed',
    'completed',
    'paused',
    'pending_payment',
    'running',
    'stopped',
  ])
  const running = campaigns.find(({ status }: { status: string }) => status === 'running')
  expect(running.stats.dailyBreakdown).toHaveLength(14)
})
