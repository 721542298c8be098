import type { Id } from '@/Core/types'
import { loadPost } from '@/Presentation/Post/Engagement/loadPost'
import { fetchAdCampaigns, fetchAdCheckoutConfig } from '@/Services/Ads/adCalls'
import type { AdsConfig } from '@/Services/Ads/adsConfig'
import { listAdCampaigns } from '@/Services/Ads/campaignStore'
import { newLocalId, type Promotion, promotionOf } from '@/Services/Ads/promotion'
import { pageOf } from '@/Services/Posts/postAuthor'
import type { FeedItem } from '@/Services/Posts/records'
import { fetchWalletOverview, ifAllowed } from '@/Services/Wallet/wallet'

export interface OpenPromotion {
  post: FeedItem
  /** The person may spend the money of the post's author. */
  mayPay: boolean
  promotion: Promotion
  config: AdsConfig
}

/** Only a clear no of the server counts. */
const maySpendFor = (pageId?: string): Promise<boolean> =>
  pageId === undefined
    ? Promise.resolve(true)
    : ifAllowed(fetchWalletOverview({ limit: 1, pageId })).then(
        (wallet) => wallet !== null,
        () => true,
      )

/**
 * All that a promotion is made of, as the server has it now: nobody pays by old prices, or for a
 * post that another phone promotes already. Null: the post is gone.
 */
export async function loadPromotion(postId: Id): Promise<OpenPromotion | null> {
  const [post, config] = await Promise.all([
    loadPost(postId),
    fetchAdCheckoutConfig(),
    fetchAdCampaigns(),
  ])
  if (!post) return null
  if (!config) throw new Error('The server has named no prices.')
  const promotion = promotionOf({
    post,
    reach: Number(post.viewCount) || 0,
    campaigns: listAdCampaigns(),
    limits: config.limits,
    newId: () => newLocalId('ad'),
  })
  return { post, mayPay: await maySpendFor(pageOf(post.userDetails)), promotion, config }
}
