import type { Actor } from '@/Core/ActiveProfile/actor'
import type { AdCampaign, AdCampaignStats } from '@/Services/Ads/campaign'
import { isLive } from '@/Services/Ads/campaignLists'
import { pageIdOf } from '@/Services/Posts/reading/postAuthor'

/**
 * The person's own campaigns, and those of a page only while acting as that page. Campaigns whose
 * post is deleted or has no known author are always included: nobody could stop them otherwise.
 */
export function filterCampaignsForActingIdentity(
  campaigns: readonly AdCampaign[],
  { userId, isPage, ids: actorIds }: Pick<Actor, 'userId' | 'isPage' | 'ids'>,
): AdCampaign[] {
  return campaigns.filter(({ postSnapshot }) => {
    if (!postSnapshot) return true
    const { userDetails: author } = postSnapshot
    const pageId = pageIdOf(author)
    if (pageId) return isPage && actorIds.includes(pageId)
    const authorId = String(author.userId || userId)
    // While acting as a page, `actorIds` are its ids: a person with the same id is somebody else.
    return authorId === userId || (!isPage && actorIds.includes(authorId))
  })
}

export const lastActivityOf = (stats: AdCampaignStats): number =>
  Math.max(
    0,
    ...[stats.lastDeliveryAt, stats.lastImpressionAt, stats.lastClickAt, stats.lastFollowAt]
      .map((time) => Date.parse(time ?? ''))
      .filter((time) => !Number.isNaN(time)),
  )

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)

/** The campaigns' total results. `spend` covers one currency: that of the first paid campaign. */
export function totalsOf(campaigns: readonly AdCampaign[]) {
  const paid = campaigns.filter(
    ({ status, totalCharge }) =>
      totalCharge > 0 && status !== 'draft' && status !== 'pending_payment',
  )
  const currency = (paid[0] ?? campaigns[0])?.currency ?? 'USD'
  return {
    views: sum(campaigns.map(({ stats }) => stats.impressions)),
    clicks: sum(campaigns.map(({ stats }) => stats.clicks)),
    follows: sum(campaigns.map(({ stats }) => stats.follows)),
    // Only amounts in one currency: dollars and taka cannot be added up.
    spend: sum(
      paid
        .filter((campaign) => campaign.currency === currency)
        .map((campaign) => campaign.totalCharge),
    ),
    currency,
    liveCount: campaigns.filter(isLive).length,
    lastActivity: Math.max(0, ...campaigns.map(({ stats }) => lastActivityOf(stats))),
  }
}
