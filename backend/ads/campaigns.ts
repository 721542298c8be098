import type { Call } from '../frame/call'
import { Records } from '../frame/records'
import { notify } from '../notifications/notices'
import { isOwn } from '../posts/access'
import { aboutPost, hasVideo, type Post } from '../posts/post'
import { postsOf } from '../posts/posts'
import { type Actor, pageActor, personActor } from '../posts/reactions'
import { book, centsOfTaka } from '../wallet/ledger'
import { peopleOf } from '../world/people'
import { settingsOf } from '../world/settings'
import { type World, worldPart } from '../world/world'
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

const all = worldPart((world) => {
  const campaigns = new Records<Campaign>('campaign', (one) => [one.backendCampaignId])
  for (const campaign of seedCampaigns(world)) campaigns.add(campaign)
  return campaigns
})

export function campaignsOf(world: World): Records<Campaign> {
  const campaigns = all(world)
  const today = dhakaDay()
  for (const campaign of campaigns.all())
    if (campaign.status === 'running' && campaign.endDate.slice(0, 10) < today)
      endCampaign(world, campaign, 'completed')
  return campaigns
}

export function priceOf(world: World, { dailyBudget, durationDays }: Plan) {
  const totalBudget = dailyBudget * durationDays
  const vatAmount = Math.round(totalBudget * settingsOf(world).ads.vatRate * 100) / 100
  return { totalBudget, vatAmount, totalCharge: totalBudget + vatAmount }
}

export const payerOf = ({ page, author }: Post): Actor =>
  page === undefined ? personActor(author) : pageActor(page)

const sum = (
  campaign: Campaign,
  name: 'impressions' | 'uniqueImpressions' | 'clicks' | 'follows',
) => campaign.deliveries.reduce((total, delivery) => total + delivery[name], 0)

export function statsOf(world: World, campaign: Campaign) {
  const { guaranteedCpm, minimumGuaranteedImpressions } = settingsOf(world).ads
  const guaranteed = campaign.paid
    ? Math.max(minimumGuaranteedImpressions, Math.floor((campaign.paid / guaranteedCpm) * 1000))
    : 0
  const impressions = sum(campaign, 'impressions')
  const priced = ({ date: _date, placement: _placement, ...counts }: Delivery) => ({
    ...counts,
    spend: Math.round((counts.impressions / 1000) * guaranteedCpm * 100) / 100,
  })
  const by = (name: 'date' | 'placement') => {
    const rows = new Map<string, Delivery>()
    for (const delivery of campaign.deliveries) {
      const row = rows.get(delivery[name])
      const count = (of: 'impressions' | 'uniqueImpressions' | 'clicks' | 'follows') =>
        (row?.[of] ?? 0) + delivery[of]
      rows.set(delivery[name], {
        ...delivery,
        impressions: count('impressions'),
        uniqueImpressions: count('uniqueImpressions'),
        clicks: count('clicks'),
        follows: count('follows'),
      })
    }
    return [...rows].map(([key, row]) => ({ [name]: key, ...priced(row) }))
  }
  return {
    impressions,
    uniqueImpressions: sum(campaign, 'uniqueImpressions'),
    clicks: sum(campaign, 'clicks'),
    follows: sum(campaign, 'follows'),
    guaranteedImpressions: guaranteed,
    deliveredImpressions: Math.min(guaranteed, impressions),
    remainingGuaranteedImpressions: Math.max(0, guaranteed - impressions),
    lastDeliveryAt: campaign.lastImpressionAt,
    lastImpressionAt: campaign.lastImpressionAt,
    lastClickAt: campaign.lastClickAt,
    lastFollowAt: campaign.lastFollowAt,
    placementBreakdown: by('placement'),
    dailyBreakdown: by('date'),
  }
}

/** Ends a campaign and refunds the unused budget. A second call would refund it again. */
export function endCampaign(world: World, campaign: Campaign, status: 'stopped' | 'completed') {
  const now = new Date().toISOString()
  const post = postsOf(world).get(campaign.post)
  const spent = (sum(campaign, 'impressions') / 1000) * settingsOf(world).ads.guaranteedCpm
  const left = Math.floor(campaign.paid - spent)
  Object.assign(campaign, { status, updatedAt: now })
  if (status === 'stopped') campaign.stoppedAt = now
  else campaign.endedAt = now
  if (left > 0)
    book(world, payerOf(post), centsOfTaka(left), {
      type: 'AD_SPEND',
      description: 'Unused budget of a promotion',
    })
  if (status === 'completed') tellOwner(world, campaign, 'AD_CAMPAIGN_COMPLETED')
}

const viewPauseMs = 4 * 3_600_000

/**
 * Counts a view, click or follow, and notifies the owner of the first click of a day. Returns false
 * for another view by the same person within four hours: it is not counted, so it costs nothing.
 */
export function deliver(
  world: World,
  campaign: Campaign,
  type: 'impression' | 'click' | 'follow',
  viewer: number,
): boolean {
  const lastView = campaign.viewers.get(viewer)
  if (type === 'impression' && lastView !== undefined && Date.now() - lastView < viewPauseMs)
    return false
  const now = new Date().toISOString()
  const date = dhakaDay()
  const placement = hasVideo(postsOf(world).get(campaign.post)) ? 'feels' : 'feed'
  const isAnswered = campaign.deliveries.some((one) => one.date === date && one.clicks > 0)
  let today = campaign.deliveries.find((one) => one.date === date && one.placement === placement)
  if (!today) {
    today = { date, placement, impressions: 0, uniqueImpressions: 0, clicks: 0, follows: 0 }
    campaign.deliveries.push(today)
  }
  if (type === 'impression') {
    today.impressions += 1
    if (lastView === undefined) today.uniqueImpressions += 1
    campaign.viewers.set(viewer, Date.now())
    campaign.lastImpressionAt = now
  } else if (type === 'click') {
    today.clicks += 1
    campaign.lastClickAt = now
    if (!isAnswered) tellOwner(world, campaign, 'AD_CAMPAIGN_ACTIVITY')
  } else {
    today.follows += 1
    campaign.lastFollowAt = now
  }
  return true
}

function tellOwner(
  world: World,
  { id, owner, post }: Campaign,
  type: 'AD_CAMPAIGN_ACTIVITY' | 'AD_CAMPAIGN_COMPLETED',
) {
  const about = aboutPost(postsOf(world).get(post))
  notify(world, peopleOf(world).get(owner), { type, ...about }, { campaign_id: id })
}

const sponsoredMeta = ({ id, status, goal, cta, ctaUrl, targeting }: Campaign): SponsoredMeta => ({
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
export function sponsoredFor(
  { world, viewer }: Call,
  placement: (typeof placements)[number],
): Map<number, SponsoredMeta> {
  const running = campaignsOf(world)
    .where((campaign) => isShown(campaign) && campaign.placements.includes(placement))
    .filter(({ post }) => !isOwn(world, viewer, postsOf(world).get(post)))
    .sort((one, other) => (other.startedAt ?? '').localeCompare(one.startedAt ?? ''))
  return new Map(running.map((campaign) => [campaign.post, sponsoredMeta(campaign)]))
}
