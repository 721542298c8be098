import { initialsOf } from '@/Presentation/Components/Pictures/FeedAvatar'
import { postInsights } from '@/Presentation/Post/Owner/postInsights'
import { compactCount } from '@/Presentation/Translations/numbers'
import type { FeedUserDetails, SponsoredMeta } from '@/Services/Posts/reading/records'
import { getCallToAction, isOwnPost, isWatchTimeRecorded } from './postRules'

const person = { name: 'Nabila', userId: '103' }
const page = { name: 'Rannaghor Diary', userId: 103, pageId: 103, is_page: true }

test.each<[string, FeedUserDetails, string, string[], boolean]>([
  ['their own', person, '103', [], true],
  ['their own while acting as a page', person, '103', ['7'], true],
  ["a page's with the person's number", page, '103', [], false],
  ['of the page they act as', page, '9', ['pg-diary', '103'], true],
  [
    'of that page under its other id',
    { ...page, pageId: 'pg-diary' },
    '9',
    ['pg-diary', '103'],
    true,
  ],
  ["a person's with the page's number", person, '9', ['103'], false],
  ['by nobody, for a guest', { name: '' }, '', [], false],
])('whose post: %s', (_, author, userId, pageIds, isOwn) => {
  const isPage = pageIds.length > 0
  expect(isOwnPost(author, { userId, isPage, ids: isPage ? pageIds : [userId] })).toBe(isOwn)
})

test.each<[SponsoredMeta, boolean, string | undefined]>([
  [
    { ctaKey: 'LEARN_MORE', ctaLabel: 'Learn more', ctaUrl: 'https://a.example' },
    false,
    'Learn more',
  ],
  [{ ctaKey: 'LEARN_MORE', ctaLabel: 'Learn more', ctaUrl: '  ' }, false, undefined],
  [{ ctaKey: 'NONE', ctaLabel: 'None', ctaUrl: 'https://a.example' }, false, undefined],
  [{ ctaKey: 'SEND_MESSAGE', ctaLabel: '' }, false, undefined],
  [{ ctaKey: 'FOLLOW', ctaLabel: 'Follow us' }, false, 'Follow us'],
  [{ ctaKey: 'FOLLOW', ctaLabel: 'Follow us' }, true, undefined],
])('the call to action of %j', (sponsoredMeta, isOwn, label) => {
  expect(getCallToAction({ isSponsored: true, sponsoredMeta }, isOwn)?.label).toBe(label)
  expect(getCallToAction({ isSponsored: false, sponsoredMeta }, isOwn)).toBeUndefined()
})

test.each([
  ['feels', '2026-03-01T00:00:00.000Z', true],
  ['feels', '2026-02-28T23:59:59.999Z', false],
  ['feels', undefined, false],
  ['default', '2026-04-01T00:00:00.000Z', false],
] as const)('watch time of a %s post from %s', (postTemplateType, createdAt, counts) => {
  expect(isWatchTimeRecorded({ postTemplateType, createdAt })).toBe(counts)
})

test.each([
  [999, '999', '৯৯৯'],
  [1000, '1k', '১ হাজার'],
  [1500, '1.5k', '১.৫ হাজার'],
  [9999, '10k', '৯.৯ হাজার'],
  [22_900, '22k', '২২ হাজার'],
  [2_500_000, '2.5m', '২৫ লাখ'],
])('%d in short', (count, english, bengali) => {
  expect(compactCount(count, 'en')).toBe(english)
  expect(compactCount(count, 'bn')).toBe(bengali)
})

test.each([
  ['  ', 'U'],
  ['sara', 'SA'],
  ['Arif bin Karim', 'AB'],
  ['শ্রাবণী ইসলাম', 'শ্রাই'],
])('initials of "%s"', (name, initials) => {
  expect(initialsOf(name)).toBe(initials)
})

const figures = (likeCount: number, viewCount: number, counts: [string, number][] = []) => ({
  likeCount,
  viewCount,
  voteCount: 0,
  reactionCounts: counts.map(([type, count]) => ({ type, count })),
})

test.each([
  [
    'views known',
    figures(10, 1200, [
      ['HAHA', 4],
      ['LOVE', 8],
      ['SAD', -2],
    ]),
    {
      totalReactions: 12,
      totalEngagement: 16,
      reach: 1200,
      isReachEstimated: false,
      avgWatchSeconds: 0.05,
    },
    ['LOVE', 'HAHA'],
  ],
  ['no views', figures(6, 0), { reach: 10, isReachEstimated: true, engagementRate: 100 }, []],
  ['more done than seen', figures(21, 10), { totalEngagement: 25, engagementRate: 100 }, []],
])("the owner's figures: %s", (_, now, expected, kinds) => {
  const insights = postInsights({ commentCount: '3', shareCount: '1' }, now, 60)
  expect(insights).toMatchObject(expected)
  expect(insights.reactionBreakdown.map(({ type }) => type)).toEqual(kinds)
})

test('the analytics of a post without views or interactions have rates of 0, not NaN', () => {
  const insights = postInsights({ commentCount: '', shareCount: '0' }, figures(0, 0), 0)
  expect(insights).toMatchObject({ reach: 0, engagementRate: 0, avgWatchSeconds: 0 })
})
