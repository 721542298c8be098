import type { Id } from '@/Core/types'
import { loadPost } from '@/Presentation/Post/Engagement/loadPost'
import { fetchAdCampaigns, fetchAdCheckoutConfig } from '@/Services/Ads/adCalls'
import type { AdsConfig } from '@/Services/Ads/adsConfig'
import { listAdCampaigns } from '@/Services/Ads/campaignStore'
import { lowestPrice } from '@/Services/Ads/price'
import { newLocalId, type Promotion, promotionOf } from '@/Services/Ads/promotion'
import { pageOf } from '@/Services/Posts/reading/postAuthor'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { inDollars } from '@/Services/Wallet/inDollars'
import { fetchWalletOverview, nullIfForbidden } from '@/Services/Wallet/wallet'

/** Why the posts of a page cannot be paid for. Sums are in dollars. */
export type Obstacle = { kind: 'noRight' } | { kind: 'noMoney'; balance: number; least: number }

export interface OpenPromotion {
  post: FeedItem
  promotion: Promotion
  config: AdsConfig
}

/** A person can recharge, a page cannot. Only a clear answer of the server counts. */
async function obstacleOf(page: Id | undefined, config: AdsConfig): Promise<Obstacle | undefined> {
  if (page === undefined) return undefined
  const wallet = await nullIfForbidden(fetchWalletOverview({ limit: 1, pageId: page })).catch(
    () => undefined,
  )
  if (wallet === null) return { kind: 'noRight' }
  const balance = wallet?.balance.available
  const least = inDollars(lowestPrice(config), config.currency)
  return balance !== undefined && least !== undefined && balance < least
    ? { kind: 'noMoney', balance, least }
    : undefined
}

/** What the choice of a post has to know before anybody makes it. */
export const loadObstacle = async (page: Id): Promise<{ obstacle?: Obstacle }> => ({
  obstacle: await obstacleOf(page, await fetchAdCheckoutConfig()),
})

/**
 * All that a promotion is made of, as the server has it now: nobody pays by old prices, or for a
 * post that another phone promotes already. Null: the post is gone.
 */
export async function loadPromotion(postId: Id): Promise<OpenPromotion | Obstacle | null> {
  const [post, config] = await Promise.all([
    loadPost(postId),
    fetchAdCheckoutConfig(),
    fetchAdCampaigns(),
  ])
  if (!post) return null
  const promotion = promotionOf({
    post,
    reach: Number(post.viewCount) || 0,
    campaigns: listAdCampaigns(),
    limits: config.limits,
    newId: () => newLocalId('ad'),
  })
  const obstacle = await obstacleOf(pageOf(post.userDetails), config)
  // What runs can be changed without money.
  const isInTheWay = obstacle && !(obstacle.kind === 'noMoney' && promotion.live)
  return isInTheWay ? obstacle : { post, promotion, config }
}
