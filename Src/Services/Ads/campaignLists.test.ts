import type { AdCampaign } from './campaign'
import {
  getAdCampaignStatusBuckets,
  mergeDrafts,
  reconcileDrafts,
  reuseUnchanged,
} from './campaignLists'
import { campaign } from './testing/campaigns'

const draft = (fields: object = {}) => campaign({ id: 'ad_1', status: 'draft', ...fields })
const paid = (fields: object = {}) => campaign({ backendCampaignId: 'ad_1', ...fields })
const summary = (campaigns: readonly AdCampaign[]) =>
  campaigns.map(({ id, status, dailyBudget }) => `${id} ${status} ${dailyBudget}`)

test.each([
  ['stays if it belongs to no campaign', draft(), campaign(), ['ad_1 draft 100']],
  [
    'is dropped if it was paid, though the response was lost',
    draft({ status: 'pending_payment' }),
    paid(),
    [],
  ],
  [
    'stays if it was changed since it was paid',
    draft({ dailyBudget: 300 }),
    paid(),
    ['ad_1 draft 300'],
  ],
  [
    'becomes a new one if its campaign is over',
    draft({ dailyBudget: 300 }),
    paid({ status: 'completed' }),
    ['new draft 300'],
  ],
  ['is dropped if its campaign was stopped', draft(), paid({ status: 'stopped' }), []],
  [
    'stays if its payment is missing',
    draft({ status: 'pending_payment' }),
    paid({ status: 'pending_payment' }),
    ['ad_1 pending_payment 100'],
  ],
])('a draft %s', (_, own, known, expected) => {
  expect(summary(reconcileDrafts([own], [known], () => 'new'))).toEqual(expected)
})

test('the ad manager lists drafts next to running campaigns, and in place of unpaid ones', () => {
  const now = Date.parse('2027-01-07T17:59:00Z')
  const campaigns = [
    paid({ updatedAt: '2027-01-03' }),
    campaign({ id: 'ca-2', backendCampaignId: 'ad_2', status: 'pending_payment' }),
    campaign({ id: 'ca-3', endDate: '2027-01-06', updatedAt: '2027-01-02' }),
    campaign({ id: 'ca-4', endDate: '2027-01-06', status: 'paused' }),
  ]
  const drafts = [
    draft({ updatedAt: '2027-01-05', dailyBudget: 300 }),
    draft({ id: 'ad_2', updatedAt: '2027-01-04', status: 'pending_payment' }),
  ]
  const all = mergeDrafts(campaigns, drafts, now)
  expect(summary(all)).toEqual([
    'ad_1 draft 300',
    'ad_2 pending_payment 100',
    'ca-1 running 100',
    'ca-3 completed 100',
    'ca-4 paused 100',
  ])
  expect(getAdCampaignStatusBuckets(all).running).toHaveLength(1)
})

test('only changed campaigns get new objects', () => {
  const [first, second] = [campaign(), campaign({ id: 'ca-2' })]
  const campaigns = [first, second]
  expect(reuseUnchanged(campaigns, [campaign(), campaign({ id: 'ca-2' })])).toBe(campaigns)
  const next = reuseUnchanged(campaigns, [campaign(), campaign({ id: 'ca-2', status: 'paused' })])
  expect(next[0]).toBe(first)
  expect(next[1]).toMatchObject({ status: 'paused' })
})
