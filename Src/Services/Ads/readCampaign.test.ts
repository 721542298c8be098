import { listParser } from '@/Core/parsers'
import { serverPost } from '@/Services/Posts/reading/testing/serverPosts'
import { parseFormattedCurrencyAmount, readCampaign } from './readCampaign'
import { campaign } from './testing/campaigns'

const campaignsIn = listParser(readCampaign)

test.each([
  ['BDT 1,234.50', 1234.5],
  ['৳১,২০,০০০', 120_000],
  ['12,5 €', 12.5],
  ['-5', undefined],
  ['free', undefined],
  [null, undefined],
])('%s is read as %s', (text, amount) => {
  expect(parseFormattedCurrencyAmount(text)).toBe(amount)
})

const sums = ({
  dailyBudget,
  totalBudget,
  vatAmount,
  totalCharge,
}: ReturnType<typeof campaign>) => [dailyBudget, totalBudget, vatAmount, totalCharge]

test.each([
  [
    'outside the present limits',
    { dailyBudget: 5, totalBudget: 35, vatAmount: 0, totalCharge: 35 },
    [5, 35, 0, 35],
  ],
  [
    'that lacks its sums',
    { totalBudget: null, vatAmount: '', totalCharge: undefined },
    [100, 700, 105, 805],
  ],
  [
    'with sums in words alone',
    {
      totalBudget: null,
      vatAmount: null,
      totalCharge: null,
      pricing: { totalBudgetFormatted: 'BDT 600', vatAmountFormatted: 'BDT 90' },
    },
    [100, 600, 90, 690],
  ],
])('a paid campaign %s keeps what was paid', (_, fields, expected) => {
  expect(sums(campaign(fields))).toEqual(expected)
})

test('a malformed campaign does not break the others', () => {
  const list = campaignsIn([
    null,
    { status: 'running' },
    { id: 7, status: 'new', goal: 'fame', cta: 'BUY', placements: 3, stats: 'none', endDate: {} },
    { id: 'ca-2', postSnapshot: serverPost({ post_id: 'po-1' }) },
  ])
  expect(list).toMatchObject([
    { id: '7', status: 'draft', goal: 'automatic', cta: 'NONE', placements: ['feed'] },
    { id: 'ca-2', postSnapshot: { post_id: 'po-1' } },
  ])
})

test('a stored campaign reads as it was written', () => {
  const stored = campaign({ postSnapshot: serverPost(), stats: { impressions: 4 } })
  expect(campaignsIn(JSON.parse(JSON.stringify([stored])))).toEqual([stored])
})

const author = { name: 'Sara Khatun', userId: 'u-sara' }
const page = { name: 'Rannaghor Diary', pageId: 7 }
test.each<[string, object, object]>([
  ['beside the post', { userDetails: { ...author, image: null } }, author],
  ['in loose fields', { author_name: author.name, author_user_id: author.userId }, author],
  ['a page beside the post', { userDetails: page }, page],
  ['a page by both its ids', { page_id: 'pg-diary', page: { id: 7, name: page.name } }, page],
  ['a page in loose fields', { pageId: 7, author_name: page.name }, page],
])('the promoted post has its author and its text: %s', (_, raw, expected) => {
  const postSnapshot = { id: 41, postDetails: 'Rain', ...raw }
  for (const template of [{}, { postTemplateType: 'default' }]) {
    expect(campaign({ postSnapshot: { ...postSnapshot, ...template } }).postSnapshot).toMatchObject(
      {
        postDetails: 'Rain',
        userDetails: expected,
      },
    )
  }
})

test('figures come under several names, in any order', () => {
  const { stats } = campaign({
    stats: {
      impressions: '12',
      clicks: -3,
      guaranteedImpressions: 10,
      remainingGuaranteedImpressions: 99,
      byPlacement: [
        { key: ' Feed ', impressions: 1 },
        { name: 'feels', impressions: 2, spent: '1.239' },
        {},
      ],
      trend: [{ day: '2027-01-02' }, { bucket: '2027-01-01', unique: 1 }],
    },
  })
  expect(stats).toMatchObject({
    impressions: 12,
    clicks: 0,
    remainingGuaranteedImpressions: 10,
    placementBreakdown: [{ placement: 'feels', spend: 1.24 }, { placement: 'feed' }],
    dailyBreakdown: [{ date: '2027-01-01', uniqueImpressions: 1 }, { date: '2027-01-02' }],
  })
})
