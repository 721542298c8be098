import type { Call } from '../frame/call'
import { Records } from '../frame/records'
import { notify } from '../notifications/notices'
import { isOwnPost } from '../posts/access'
import { hasVideo, type Post, postNoticeFields } from '../posts/post'
import { postsOf } from '../posts/posts'
import { type Actor, pageActor, personActor } from '../posts/reactions'
import { peopleOf } from '../state/people'
import { defineData, type ServerState } from '../state/serverState'
import { settingsOf } from '../state/settings'
import { addTransaction, takaToCents } from '../wallet/ledger'
import {
  buttonLabels,
  type Campaign,
  type Delivery,
  dhakaDay,
  isShown,
  type Plan,
  type placements,
  type SponsoredMeta,
} from './campaign'
import { seedCampaigns } from './seedCampaigns'

const storedCampaigns = defineData((state) => {
  const campaigns = new Records<Campaign>('campaign', (campaign) => [campaign.backendCampaignId])
  for (const campaign of seedCampaigns(state)) campaigns.add(campaign)
  return campaigns
})

/** All campaigns. Ends those whose last day is over, before it returns them. */
export function campaignsOf(state: ServerState): Records<Campaign> {
  const campaigns = storedCampaigns(state)
  const today = dhakaDay()
  for (const campaign of campaigns.all())
    if (campaign.status === 'running' && campaign.endDate.slice(0, 10) < today)
      endCampaign(state, campaign, 'completed')
  return campaigns
}

export function priceOf(state: ServerState, { dailyBudget, durationDays }: Plan) {
  const totalBudget = dailyBudget * durationDays
  const vatAmount = Math.round(totalBudget * settingsOf(state).ads.vatRate * 100) / 100
  return { totalBudget, vatAmount, totalCharge: totalBudget + vatAmount }
}

export const payerOf = ({ page, author }: Post): Actor =>
  page === undefined ? personActor(author) : pageActor(page)

const sumDeliveries = (
  campaign: Campaign,
  name: 'impressions' | 'uniqueImpressions' | 'clicks' | 'follows',
) => campaign.deliveries.reduce((total, delivery) => total + delivery[name], 0)

export function statsOf(state: ServerState, campaign: Campaign) {
  const { guaranteedCpm, minimumGuaranteedImpressions } = settingsOf(state).ads
  const guaranteed = campaign.paid
    ? Math.max(minimumGuaranteedImpressions, Math.floor((campaign.paid / guaranteedCpm) * 1000))
    : 0
  const impressions = sumDeliveries(campaign, 'impressions')
  const countsAndSpend = ({ date: _date, placement: _placement, ...counts }: Delivery) => ({
    ...counts,
    spend: Math.round((counts.impressions / 1000) * guaranteedCpm * 100) / 100,
  })
  const breakdownBy = (field: 'date' | 'placement') => {
    const rows = new Map<string, Delivery>()
    for (const delivery of campaign.deliveries) {
      const row = rows.get(delivery[field])
      const newTotal = (counter: 'impressions' | 'uniqueImpressions' | 'clicks' | 'follows') =>
        (row?.[counter] ?? 0) + delivery[counter]
      rows.set(delivery[field], {
        ...delivery,
        impressions: newTotal('impressions'),
        uniqueImpressions: newTotal('uniqueImpressions'),
        clicks: newTotal('clicks'),
        follows: newTotal('follows'),
      })
    }
    return [...rows].map(([key, row]) => ({ [field]: key, ...countsAndSpend(row) }))
  }
  return {
    impressions,
    uniqueImpressions: sumDeliveries(campaign, 'uniqueImpressions'),
    clicks: sumDeliveries(campaign, 'clicks'),
    follows: sumDeliveries(campaign, 'follows'),
    guaranteedImpressions: guaranteed,
    deliveredImpressions: Math.min(guaranteed, impressions),
    remainingGuaranteedImpressions: Math.max(0, guaranteed - impressions),
    lastDeliveryAt: campaign.lastImpressionAt,
    lastImpressionAt: campaign.lastImpressionAt,
    lastClickAt: campaign.lastClickAt,
    lastFollowAt: campaign.lastFollowAt,
    placementBreakdown: breakdownBy('placement'),
    dailyBreakdown: breakdownBy('date'),
  }
}

/** Ends a campaign and refunds the unused budget. A second call would refund it again. */
export function endCampaign(
  state: ServerState,
  campaign: Campaign,
  status: 'stopped' | 'completed',
) {
  const now = new Date().toISOString()
  const post = postsOf(state).get(campaign.post)
  const spent =
    (sumDeliveries(campaign, 'impressions') / 1000) * settingsOf(state).ads.guaranteedCpm
  const refund = Math.floor(campaign.paid - spent)
  Object.assign(campaign, { status, updatedAt: now })
  if (status === 'stopped') campaign.stoppedAt = now
  else campaign.endedAt = now
  if (refund > 0)
    addTransaction(state, payerOf(post), takaToCents(refund), {
      type: 'AD_SPEND',
      description: 'Unused budget of a promotion',
    })
  if (status === 'completed') notifyOwner(state, campaign, 'AD_CAMPAIGN_COMPLETED')
}

const minViewGapMs = 4 * 3_600_000

/**
 * Counts a view, click or follow, and notifies the owner of the first click of a day. Returns false
 * for another view by the same person within four hours: it is not counted, so it costs nothing.
 */
export function countAdEvent(
  state: ServerState,
  campaign: Campaign,
  type: 'impression' | 'click' | 'follow',
  viewerId: number,
): boolean {
  const lastView = campaign.viewers.get(viewerId)
  if (type === 'impression' && lastView !== undefined && Date.now() - lastView < minViewGapMs)
    return false
  const now = new Date().toISOString()
  const date = dhakaDay()
  const placement = hasVideo(postsOf(state).get(campaign.post)) ? 'feels' : 'feed'
  const hadClickToday = campaign.deliveries.some((row) => row.date === date && row.clicks > 0)
  let delivery = campaign.deliveries.find((row) => row.date === date && row.placement === placement)
  if (!delivery) {
    delivery = { date, placement, impressions: 0, uniqueImpressions: 0, clicks: 0, follows: 0 }
    campaign.deliveries.push(delivery)
  }
  if (type === 'impression') {
    delivery.impressions += 1
    if (lastView === undefined) delivery.uniqueImpressions += 1
    campaign.viewers.set(viewerId, Date.now())
    campaign.lastImpressionAt = now
  } else if (type === 'click') {
    delivery.clicks += 1
    campaign.lastClickAt = now
    if (!hadClickToday) notifyOwner(state, campaign, 'AD_CAMPAIGN_ACTIVITY')
  } else {
    delivery.follows += 1
    campaign.lastFollowAt = now
  }
  return true
}

function notifyOwner(
  state: ServerState,
  { id, owner, post }: Campaign,
  type: 'AD_CAMPAIGN_ACTIVITY' | 'AD_CAMPAIGN_COMPLETED',
) {
  const about = postNoticeFields(postsOf(state).get(post))
  notify(state, peopleOf(state).get(owner), { type, ...about }, { campaign_id: id })
}

const toSponsoredMeta = ({
  id,
  status,
  goal,
  cta,
  ctaUrl,
  targeting,
}: Campaign): SponsoredMeta => ({
  campaignId: id,
  campaignStatus: status,
  ctaKey: cta,
  ctaLabel: buttonLabels[cta],
  ctaUrl,
  goalLabel: goal === 'followers' ? 'Followers' : 'Engagement',
  targetSummary: (targeting as { locationName?: string } | undefined)?.locationName ?? 'Bangladesh',
})

/**
 * The campaigns that are shown in a placement, newest first. Key: `id` of the post. Leaves out
 * posts by the viewer, or by a page for which they may post: they see those as ordinary posts.
 */
export function findActiveAds(
  { state, viewer }: Call,
  placement: (typeof placements)[number],
): Map<number, SponsoredMeta> {
  const running = campaignsOf(state)
    .where((campaign) => isShown(campaign) && campaign.placements.includes(placement))
    .filter(({ post }) => !isOwnPost(state, viewer, postsOf(state).get(post)))
    .sort((a, b) => (b.startedAt ?? '').localeCompare(a.startedAt ?? ''))
  return new Map(running.map((campaign) => [campaign.post, toSponsoredMeta(campaign)]))
}
