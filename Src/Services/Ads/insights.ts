import { serverNow } from '@/Core/Network'
import type { AdCampaign, AdCampaignStats } from './campaign'
import { endOfDay, startOfDay } from './days'
import { clamp } from './targeting'

/**
 * How the delivery of a campaign compares with the time that has passed. "collecting": too little has
 * been delivered to tell.
 */
export type Pace =
  'notLive' | 'paused' | 'stopped' | 'targetReached' | 'collecting' | 'behind' | 'onPace'

/** The results of a campaign. Rates are in per cent, costs in the campaign's currency. */
interface CampaignInsights {
  ctr: number
  cpc: number
  cpm: number
  cpf: number
  costPerReach: number
  followRateFromClicks: number
  uniqueReachRate: number
  deliveryRate: number
  scheduleProgress: number
  guaranteedDelivered: number
  remainingGuaranteed: number
  pace: Pace
}

const ratio = (part: number, total: number) => (total > 0 ? part / total : 0)

const sumSpend = (rows: readonly { spend?: number }[]) =>
  rows.reduce((sum, { spend = 0 }) => sum + spend, 0)

/** The money spent on delivery so far; 0 if the server does not send it. Not the price paid. */
const spendOf = ({ dailyBreakdown, placementBreakdown }: AdCampaignStats) =>
  sumSpend(dailyBreakdown) || sumSpend(placementBreakdown)

/**
 * The refund if the campaign is stopped now, rounded down to a whole amount. If the server sends no
 * costs, they are estimated from the share of the guaranteed views that was delivered.
 */
export function estimateRefund({ totalCharge, stats }: AdCampaign): number {
  const cost = spendOf(stats) || totalCharge * ratio(stats.impressions, stats.guaranteedImpressions)
  return Math.max(0, Math.floor(totalCharge - cost))
}

function scheduleProgressOf({ startedAt, startDate, endDate }: AdCampaign, now: number): number {
  // `startedAt` can be the time of the payment, days before the campaign begins.
  const start = Math.max(startOfDay(startDate), Date.parse(startedAt ?? '') || 0)
  const end = endOfDay(endDate)
  const elapsed = Math.max(0, Math.min(now, end) - start)
  return clamp(0, (elapsed / Math.max(1, end - start)) * 100, 100)
}

/** Guaranteed views that are still to be delivered: as the server counts, or else computed. */
function countRemaining(stats: AdCampaignStats): number {
  const { guaranteedImpressions: guaranteed, remainingGuaranteedImpressions: remaining } = stats
  const delivered = stats.deliveredImpressions || stats.impressions
  return remaining > 0 ? Math.min(guaranteed, remaining) : Math.max(0, guaranteed - delivered)
}

/** How many percentage points delivery may lag behind the schedule. */
const PACE_MARGIN = 8
/** Below this delivery rate, in per cent, it is too early to call a campaign on pace. */
const MIN_DELIVERY_RATE = 12

function paceOf(
  { status, stats }: AdCampaign,
  { deliveryRate, scheduleProgress }: Pick<CampaignInsights, 'deliveryRate' | 'scheduleProgress'>,
): Pace {
  if (status === 'pending_payment' || status === 'draft') return 'notLive'
  if (status === 'paused' || status === 'stopped') return status
  if (stats.guaranteedImpressions === 0) return 'collecting'
  if (status === 'completed' && deliveryRate >= 100) return 'targetReached'
  if (deliveryRate + PACE_MARGIN < scheduleProgress) return 'behind'
  return deliveryRate >= Math.max(MIN_DELIVERY_RATE, scheduleProgress - PACE_MARGIN)
    ? 'onPace'
    : 'collecting'
}

export function computeCampaignInsights(campaign: AdCampaign, now = serverNow()): CampaignInsights {
  const { stats } = campaign
  const { impressions, uniqueImpressions, clicks, follows, guaranteedImpressions } = stats
  const spent = spendOf(stats)
  const remainingGuaranteed = countRemaining(stats)
  const guaranteedDelivered = guaranteedImpressions - remainingGuaranteed
  const progress = {
    deliveryRate: ratio(guaranteedDelivered, guaranteedImpressions) * 100,
    scheduleProgress: scheduleProgressOf(campaign, now),
  }
  return {
    ctr: ratio(clicks, impressions) * 100,
    cpc: ratio(spent, clicks),
    cpm: ratio(spent, impressions) * 1000,
    cpf: ratio(spent, follows),
    costPerReach: ratio(spent, uniqueImpressions),
    followRateFromClicks: ratio(follows, clicks) * 100,
    uniqueReachRate: ratio(uniqueImpressions, impressions) * 100,
    ...progress,
    guaranteedDelivered,
    remainingGuaranteed,
    pace: paceOf(campaign, progress),
  }
}

/** The result to show for the campaign's goal: followers or clicks. */
export const mainResultOf = ({ goal, stats }: Pick<AdCampaign, 'goal' | 'stats'>) =>
  goal === 'followers'
    ? { kind: 'followers' as const, count: stats.follows }
    : { kind: 'clicks' as const, count: stats.clicks }
