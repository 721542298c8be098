import { campaign } from '@/Services/Ads/testing/campaigns'
import { mapBackendPostToFeedItem } from '@/Services/Posts/reading/mapPost'
import { pageAuthor, serverPost } from '@/Services/Posts/reading/testing/serverPosts'
import { filterCampaignsForActingIdentity, totalsOf } from './managerRules'

const ofPage = mapBackendPostToFeedItem(serverPost(pageAuthor))
const pageId = Number(ofPage?.userDetails.pageId)
const own = campaign({ id: 'own', postSnapshot: serverPost() })
const page = campaign({ id: 'page', postSnapshot: serverPost(pageAuthor) })
const gone = campaign({ id: 'gone' })

test.each([
  ['themselves', { userId: 'u-sara' }, ['own', 'gone']],
  ['their page', { userId: 'u-sara', pageId }, ['own', 'page', 'gone']],
  ['another page', { userId: 'u-sara', pageId: pageId + 1 }, ['own', 'gone']],
  ['somebody else', { userId: 'u-rafiq' }, ['gone']],
])('who acts as %s sees the campaigns %#', (_, acting, ids) => {
  const seen = filterCampaignsForActingIdentity([own, page, gone], acting)
  expect(seen.map(({ id }) => id)).toEqual(ids)
})

test('the totals count what was paid, not what is planned', () => {
  const stats = { impressions: 10, clicks: 2, lastClickAt: '2027-01-02T00:00:00Z' }
  const campaigns = [
    campaign({ totalCharge: 0, pricing: undefined }),
    campaign({ stats }),
    campaign({ totalCharge: 5, pricing: { currency: 'USD' } }),
    campaign({ status: 'draft', totalCharge: 9999 }),
    campaign({ status: 'completed', stats: { impressions: 5 } }),
  ]
  expect(totalsOf(campaigns)).toMatchObject({
    views: 15,
    clicks: 2,
    spend: 1610,
    currency: 'BDT',
    live: 3,
    lastActivity: Date.parse('2027-01-02T00:00:00Z'),
  })
})
