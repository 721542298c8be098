import type { Id } from '@/Core/types'
import { loadPost } from '@/Presentation/Post/Engagement/loadPost'
import { fetchAdCampaigns, fetchAdCheckoutConfig } from '@/Services/Ads/adCalls'
import type { AdsConfig } from '@/Services/Ads/adsConfig'
import { deleteAdCampaignDraft, listAdCampaigns } from '@/Services/Ads/campaignStore'
import { lowestPrice } from '@/Services/Ads/price'
import { buildPromotion, newLocalId, type Promotion } from '@/Services/Ads/promotion'
import { pageIdOf } from '@/Services/Posts/reading/postAuthor'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { toDollars } from '@/Services/Wallet/toDollars'
import { fetchWalletOverview, nullIfForbidden } from '@/Services/Wallet/wallet'

/** Why a page cannot pay for promotions. Sums are in dollars. */
export type Obstacle = { kind: 'noRight' } | { kind: 'noMoney'; balance: number; minimum: number }

export interface LoadedPromotion {
  post: FeedItem
  promotion: Promotion
  config: AdsConfig
}

/**
 * Why a page cannot pay; `undefined` if it can, or if that is unknown. Always `undefined` for
 * people: they can recharge.
 */
async function findObstacle(
  pageId: Id | undefined,
  config: AdsConfig,
): Promise<Obstacle | undefined> {
  if (pageId === undefined) return undefined
  const wallet = await nullIfForbidden(fetchWalletOverview({ limit: 1, pageId })).catch(
    () => undefined,
  )
  if (wallet === null) return { kind: 'noRight' }
  const balance = wallet?.balance.available
  const minimum = toDollars(lowestPrice(config), config.currency)
  return balance !== undefined && minimum !== undefined && balance < minimum
    ? { kind: 'noMoney', balance, minimum }
    : undefined
}

/** Checks whether the page can pay, before a post is picked. */
export const loadObstacle = async (pageId: Id): Promise<{ obstacle?: Obstacle }> => ({
  obstacle: await findObstacle(pageId, await fetchAdCheckoutConfig()),
})

/**
 * Loads the post with the current prices and campaigns: nobody must pay an outdated price, or pay
 * twice for a post that was promoted on another phone. `null`: the post is deleted or hidden. Its
 * draft is deleted then, or the ad manager would list it for good.
 */
export async function loadPromotion(postId: Id): Promise<LoadedPromotion | Obstacle | null> {
  const [post, config] = await Promise.all([
    loadPost(postId),
    fetchAdCheckoutConfig(),
    fetchAdCampaigns(),
  ])
  if (!post) {
    deleteAdCampaignDraft(postId)
    return null
  }
  const promotion = buildPromotion({
    post,
    reach: Number(post.viewCount) || 0,
    campaigns: listAdCampaigns(),
    limits: config.limits,
    newId: () => newLocalId('ad'),
  })
  const obstacle = await findObstacle(pageIdOf(post.userDetails), config)
  // A low balance does not prevent changes to a live campaign: they may cost nothing.
  const isBlocking = obstacle && !(obstacle.kind === 'noMoney' && promotion.live)
  return isBlocking ? obstacle : { post, promotion, config }
}
