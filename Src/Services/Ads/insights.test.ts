import { computeCampaignInsights, estimateRefund, type Pace } from './insights'
import { campaign } from './testing/campaigns'

const START = Date.parse('2027-01-01T00:00:00Z')
const END = Date.parse('2027-01-07T18:00:00Z')
/** The time at which `percent` of the campaign's duration is over. */
const timeAt = (percent: number) => START + ((END - START) * percent) / 100

const insights = (stats: object, fields: object = {}, now = timeAt(50)) =>
  computeCampaignInsights(campaign({ startedAt: '2027-01-01T00:00:00Z', stats, ...fields }), now)

test.each([
  [
    'the count of the server',
    { remainingGuaranteedImpressions: 400, deliveredImpressions: 9 },
    400,
    60,
  ],
  ['what was not delivered', { deliveredImpressions: 250 }, 750, 25],
  ['the views, where nothing else is told', { impressions: 300 }, 700, 30],
  ['everything, before the first view', {}, 1000, 0],
  ['nothing, once more was delivered', { deliveredImpressions: 1200 }, 0, 100],
])('of 1,000 guaranteed views is left: %s', (_, stats, left, rate) => {
  const result = insights({ guaranteedImpressions: 1000, ...stats })
  expect([result.remainingGuaranteed, result.deliveryRate]).toEqual([left, rate])
})

test.each<[string, number, number, Pace]>([
  ['pending_payment', 50, 0, 'notLive'],
  ['paused', 50, 0, 'paused'],
  ['stopped', 50, 0, 'stopped'],
  ['running', 50, 41, 'behind'],
  ['running', 50, 42, 'onPace'],
  ['running', 15, 10, 'collecting'],
  ['running', 5, 12, 'onPace'],
  ['running', 50, 0, 'behind'],
  ['completed', 100, 100, 'targetReached'],
  ['completed', 100, 95, 'onPace'],
  ['completed', 100, 90, 'behind'],
])('%s after %i %% of the time with %i %% delivered: %s', (status, time, delivered, pace) => {
  const stats = { guaranteedImpressions: 100, deliveredImpressions: delivered }
  expect(insights(stats, { status }, timeAt(time)).pace).toBe(pace)
})

test('costs follow from what was spent on delivery, never from the price', () => {
  const counts = { impressions: 2000, uniqueImpressions: 500, clicks: 100, follows: 40 }
  const daily = [
    { date: '2027-01-01', spend: 100 },
    { date: '2027-01-02', spend: 50 },
  ]
  expect(insights({ ...counts, dailyBreakdown: daily })).toMatchObject({
    ctr: 5,
    cpc: 1.5,
    cpm: 75,
    cpf: 3.75,
    costPerReach: 0.3,
    followRateFromClicks: 40,
    uniqueReachRate: 25,
  })
  const byPlace = { placementBreakdown: [{ placement: 'feed', spend: 12.5 }] }
  expect(insights({ ...counts, ...byPlace }).cpc).toBe(0.125)
  expect(insights(counts).cpc).toBe(0)
  expect(insights({}).ctr).toBe(0)
})

test.each([
  [
    'the costs that the server tells',
    { dailyBreakdown: [{ date: '2027-01-01', spend: 5.4 }] },
    799,
  ],
  ['the views, where it tells none', { impressions: 4025, guaranteedImpressions: 16_100 }, 603],
  ['more views than were paid for', { impressions: 20_000, guaranteedImpressions: 16_100 }, 0],
  ['nothing yet', {}, 805],
])('the refund for a campaign of 805 taka after %s', (_, stats, refund) => {
  expect(estimateRefund(campaign({ stats }))).toBe(refund)
})

test.each([
  ['no date', 'soon', '2027-01-01', 52],
  ['the day of the payment, before the campaign begins', '2026-12-20T00:00:00Z', '2027-01-05', 0],
])(
  'time passes from the first day on where `startedAt` is %s',
  (_, startedAt, startDate, progress) => {
    const { scheduleProgress } = insights({}, { startedAt, startDate })
    expect(Math.round(scheduleProgress)).toBe(progress)
  },
)

test('a day that is not over still counts as time left', () => {
  expect(insights({}, {}, Date.parse('2027-01-07T12:00:00Z')).scheduleProgress).toBeLessThan(100)
  expect(insights({}, {}, END + 1).scheduleProgress).toBe(100)
})
