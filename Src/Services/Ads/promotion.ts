import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import { pageOf } from '@/Services/Posts/reading/postAuthor'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { isRemoved } from '@/Services/Posts/reading/removedPosts'
import type { AdLimits } from './adsConfig'
import type { AdCampaign, AdPlan } from './campaign'
import { isForPost, liveCampaignOf, unpaidCampaignOf } from './campaignLists'
import { addDays, clampCampaignDates, daysFromTo, today } from './days'
import { toHundredths } from './readCampaign'
import { between, sanitizeTargeting } from './targeting'

/** The promotion of one post, as the editor opens it. */
export interface Promotion {
  /** Under which it is paid. It stays the same until that is through, so that it is paid once. */
  id: string
  plan: AdPlan
  /** The campaign that runs already, which the plan would change. */
  live?: AdCampaign
}

const MUCH_REACH = 5000
const OWN_ID = 'ad_'

/** `isVideo`: a short video, which people watch in a place of its own. */
export function buildDefaultPlan(
  { reach = 0, isVideo = false }: { reach?: number; isVideo?: boolean },
  limits: AdLimits,
  day = today(),
): AdPlan {
  const budget = reach > MUCH_REACH ? 540 : 280
  return {
    goal: isVideo ? 'video_views' : 'automatic',
    cta: 'NONE',
    startDate: day,
    endDate: addDays(day, limits.defaultDurationDays - 1),
    dailyBudget: between(limits.minimumDailyBudget, budget, limits.maximumDailyBudget),
    placements: isVideo ? ['feed', 'feels'] : ['feed'],
    targeting: sanitizeTargeting({}),
  }
}

/** The first day of what has begun, which nobody can change. What is paid for may lie ahead. */
export const begunOn = (live: AdCampaign | undefined, day = today()): string | undefined =>
  live && live.startDate <= day ? live.startDate : undefined

/** An old plan starts today and keeps its length. */
function fromToday(plan: AdPlan, day: string): AdPlan {
  if (plan.startDate >= day) return plan
  return {
    ...plan,
    startDate: day,
    endDate: addDays(day, daysFromTo(plan.startDate, plan.endDate) - 1),
  }
}

export const planOf = ({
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

interface Opening {
  post: FeedItem
  reach: number
  /** Newest first, as the manager shows them. */
  campaigns: readonly AdCampaign[]
  limits: AdLimits
  newId(): string
  day?: string
}

/**
 * What is there already of a post's promotion: one that runs, a draft, or the settings of the last
 * one, which a new campaign takes over.
 */
export function promotionOf(opening: Opening): Promotion {
  const { post, reach, campaigns, limits, newId, day = today() } = opening
  const own = campaigns.filter(isForPost([post.post_id, post.id]))
  const live = liveCampaignOf(post, campaigns)
  const unpaid = unpaidCampaignOf(post, campaigns)
  if (live) {
    const paid = live.totalCharge
    // Without more to pay, a plan from before somebody paid elsewhere would take that back.
    const isPresent = unpaid && (unpaid.totalCharge > paid || Number(unpaid.paidBefore) >= paid)
    const planned = planOf(isPresent ? unpaid : live)
    const startDate = begunOn(live, day)
    const plan = startDate ? { ...planned, startDate } : fromToday(planned, day)
    return { id: live.id, plan, live }
  }
  const former = unpaid ?? own[0]
  const isVideo = post.postTemplateType === 'feels'
  const plan = former
    ? fromToday(planOf(former), day)
    : buildDefaultPlan({ reach, isVideo }, limits, day)
  // The server refuses an id of its own for ever once it has dropped the order.
  const sentAs = [unpaid?.backendCampaignId, unpaid?.id].find((id) => id?.startsWith(OWN_ID))
  return { id: sentAs ?? newId(), plan }
}

/** Limits bind what is still to be paid: a campaign that has begun keeps its start. */
export function withinLimits(plan: AdPlan, limits: AdLimits, live?: AdCampaign): AdPlan {
  const { minimumDailyBudget, maximumDailyBudget } = limits
  return {
    ...plan,
    ...clampCampaignDates(plan.startDate, plan.endDate, limits, begunOn(live)),
    dailyBudget: between(minimumDailyBudget, toHundredths(plan.dailyBudget), maximumDailyBudget),
  }
}

export const newLocalId = (kind: 'ad' | 'aud'): string => {
  const time = Date.now().toString(36)
  return kind === 'aud'
    ? `aud_${time}`
    : `${OWN_ID}${time}_${Math.random().toString(36).slice(2, 8).padEnd(6, '0')}`
}

/** Only what everybody can see can be promoted. */
export function isOpenToAll(post: FeedItem): boolean {
  const { visibility, userDetails: author } = post
  // A page is open, whoever writes for it.
  const isHidden = author.is_private_profile && !pageOf(author)
  const isShown = !isRemoved(post) && post.moderation_status !== 'PENDING'
  return (visibility ?? 'PUBLIC') === 'PUBLIC' && isShown && !isHidden
}

/** The post as the list of campaigns knows it. */
export const postIdOf = (post: FeedItem): string => getFeedItemStableKey(post)
