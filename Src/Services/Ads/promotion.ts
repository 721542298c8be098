import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import { pageIdOf } from '@/Services/Posts/reading/postAuthor'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { isRemoved } from '@/Services/Posts/reading/removedPosts'
import type { AdLimits } from './adsConfig'
import type { AdCampaign, AdPlan } from './campaign'
import { findLiveCampaign, findUnpaidCampaign, isForPost } from './campaignLists'
import { addDays, clampCampaignDates, countDays, today } from './days'
import { roundMoney } from './readCampaign'
import { clamp, sanitizeTargeting } from './targeting'

/** The promotion of one post, as the promotion form opens it. */
export interface Promotion {
  /** The campaign's id. Stays the same for each retry, so that nothing is paid twice. */
  id: string
  plan: AdPlan
  /** The post's running or paused campaign, which the plan would change. */
  live?: AdCampaign
}

const HIGH_REACH = 5000
const APP_PREFIX = 'ad_'

/** `isVideo`: for a short video, which is promoted among other short videos too. */
export function buildDefaultPlan(
  { reach = 0, isVideo = false }: { reach?: number; isVideo?: boolean },
  limits: AdLimits,
  day = today(),
): AdPlan {
  const budget = reach > HIGH_REACH ? 540 : 280
  return {
    goal: isVideo ? 'video_views' : 'automatic',
    cta: 'NONE',
    startDate: day,
    endDate: addDays(day, limits.defaultDurationDays - 1),
    dailyBudget: clamp(limits.minimumDailyBudget, budget, limits.maximumDailyBudget),
    placements: isVideo ? ['feed', 'feels'] : ['feed'],
    targeting: sanitizeTargeting({}),
  }
}

/** The first day of a campaign that has begun; `undefined` if its start can still be changed. */
export const startDateIfBegun = (
  live: AdCampaign | undefined,
  day = today(),
): string | undefined => (live && live.startDate <= day ? live.startDate : undefined)

/** Lets a plan begin today if its start date has passed, with the same number of days. */
function startFromToday(plan: AdPlan, day: string): AdPlan {
  if (plan.startDate >= day) return plan
  return {
    ...plan,
    startDate: day,
    endDate: addDays(day, countDays(plan.startDate, plan.endDate) - 1),
  }
}

export const pickPlanFields = ({
  goal,
  cta,
  ctaUrl,
  startDate,
  endDate,
  dailyBudget,
  placements,
  targeting,
}: AdPlan): AdPlan => ({
  goal,
  cta,
  ctaUrl,
  startDate,
  endDate,
  dailyBudget,
  placements,
  targeting,
})

interface PromotionInput {
  post: FeedItem
  reach: number
  /** Newest first, as in the ad manager. */
  campaigns: readonly AdCampaign[]
  limits: AdLimits
  newId(): string
  day?: string
}

/**
 * The promotion with which the form opens for a post: changes to its live campaign, its unpaid
 * plan, or a new one with the settings of the post's last campaign, if any.
 */
export function buildPromotion(input: PromotionInput): Promotion {
  const { post, reach, campaigns, limits, newId, day = today() } = input
  const postCampaigns = campaigns.filter(isForPost([post.post_id, post.id]))
  const live = findLiveCampaign(post, campaigns)
  const unpaid = findUnpaidCampaign(post, campaigns)
  if (live) {
    const paid = live.totalCharge
    // Ignore an unpaid plan that adds no cost and is older than a payment made elsewhere: sending
    // it would undo what that payment changed.
    const usesUnpaidPlan =
      unpaid && (unpaid.totalCharge > paid || Number(unpaid.paidBefore) >= paid)
    const basePlan = pickPlanFields(usesUnpaidPlan ? unpaid : live)
    const startDate = startDateIfBegun(live, day)
    const plan = startDate ? { ...basePlan, startDate } : startFromToday(basePlan, day)
    return { id: live.id, plan, live }
  }
  const lastCampaign = unpaid ?? postCampaigns[0]
  const isVideo = post.postTemplateType === 'feels'
  const plan = lastCampaign
    ? startFromToday(pickPlanFields(lastCampaign), day)
    : buildDefaultPlan({ reach, isVideo }, limits, day)
  // Reuse only ids made by the app: the server refuses its own id of an order that it has dropped.
  const appId = [unpaid?.backendCampaignId, unpaid?.id].find((id) => id?.startsWith(APP_PREFIX))
  return { id: appId ?? newId(), plan }
}

/** Fits a plan into the server's limits. A campaign that has begun keeps its start. */
export function clampToLimits(plan: AdPlan, limits: AdLimits, live?: AdCampaign): AdPlan {
  const { minimumDailyBudget, maximumDailyBudget } = limits
  return {
    ...plan,
    ...clampCampaignDates(plan.startDate, plan.endDate, limits, startDateIfBegun(live)),
    dailyBudget: clamp(minimumDailyBudget, roundMoney(plan.dailyBudget), maximumDailyBudget),
  }
}

export const newLocalId = (kind: 'ad' | 'aud'): string => {
  const time = Date.now().toString(36)
  return kind === 'aud'
    ? `aud_${time}`
    : `${APP_PREFIX}${time}_${Math.random().toString(36).slice(2, 8).padEnd(6, '0')}`
}

/** Whether everybody can see the post. Only such posts can be promoted. */
export function isPublicPost(post: FeedItem): boolean {
  const { visibility, userDetails: author } = post
  // Pages are public, even if the person who writes for them has a private profile.
  const isHidden = author.is_private_profile && !pageIdOf(author)
  const isShown = !isRemoved(post) && post.moderation_status !== 'PENDING'
  return (visibility ?? 'PUBLIC') === 'PUBLIC' && isShown && !isHidden
}

/** The id under which campaigns refer to the post. */
export const postIdOf = (post: FeedItem): string => getFeedItemStableKey(post)
