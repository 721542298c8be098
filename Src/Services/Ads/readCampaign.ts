import { amountOf } from '@/Core/digits'
import {
  countOf,
  fieldPaths,
  filled,
  first,
  flag,
  listOf,
  number,
  type Reader,
  recordIn,
  textOf,
} from '@/Core/readers'
import { type AnyRecord, isRecord } from '@/Core/records'
import { mapBackendPostToFeedItem } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { usablePost } from '@/Services/Posts/reading/usablePost'
import { isoTime } from '@/Services/timestamps'
import type {
  AdCampaign,
  AdCampaignStats,
  AdCounts,
  AdDailyStat,
  AdPlacementStat,
  AdStatus,
} from './campaign'
import { dayIn, daysFromTo, today } from './days'
import { AD_CTA_OPTIONS, AD_GOAL_OPTIONS, keyIn } from './options'
import { sanitizePlacements, sanitizeTargeting } from './targeting'

const STATUSES: Record<AdStatus, true> = {
  draft: true,
  pending_payment: true,
  running: true,
  paused: true,
  stopped: true,
  completed: true,
}

/** Rounds an amount of money to two decimals. */
export const toHundredths = (value: number) => Math.round(value * 100) / 100

/** Reads an amount. Empty, missing and negative values give `undefined`, not 0. */
const amount: Reader<number> = (value) => {
  const found = number(value)
  return found !== undefined && found >= 0 ? toHundredths(found) : undefined
}

/** Reads an amount that is formatted for people: "BDT 1,234.50". */
export function parseFormattedCurrencyAmount(value: unknown): number | undefined {
  const formatted = textOf(value)
  if (formatted.includes('-')) return undefined
  const found = amountOf(formatted.replace(/[^\d০-৯.,]/g, ''))
  return found === undefined ? undefined : toHundredths(found)
}

const FIELDS = {
  spend: fieldPaths('spend spent'),
  unique: fieldPaths('uniqueImpressions unique'),
  placement: fieldPaths('placement key name id'),
  date: fieldPaths('date day label bucket'),
  placements: fieldPaths('placementBreakdown placementStats byPlacement placements'),
  days: fieldPaths('dailyBreakdown dailyStats dailySeries trend trends insightSeries'),
}

const countsIn = (record: AnyRecord): AdCounts & { spend?: number } => {
  const spend = amount(first(record, FIELDS.spend))
  return {
    impressions: countOf(record.impressions),
    uniqueImpressions: countOf(first(record, FIELDS.unique)),
    clicks: countOf(record.clicks),
    follows: countOf(record.follows),
    ...(spend !== undefined && { spend }),
  }
}

const placementStat: Reader<AdPlacementStat> = (value) => {
  const record = recordIn(value)
  const placement = filled(first(record, FIELDS.placement))?.toLowerCase()
  return placement ? { placement, ...countsIn(record) } : undefined
}

const dailyStat: Reader<AdDailyStat> = (value) => {
  const record = recordIn(value)
  const date = filled(first(record, FIELDS.date))
  return date ? { date, ...countsIn(record) } : undefined
}

export function sanitizeStats(value: unknown): AdCampaignStats {
  const stats = recordIn(value)
  const { spend: _, ...counts } = countsIn(stats)
  const guaranteedImpressions = countOf(stats.guaranteedImpressions)
  const remaining = countOf(stats.remainingGuaranteedImpressions)
  return {
    ...counts,
    guaranteedImpressions,
    deliveredImpressions: countOf(stats.deliveredImpressions),
    remainingGuaranteedImpressions: guaranteedImpressions
      ? Math.min(guaranteedImpressions, remaining)
      : remaining,
    lastDeliveryAt: isoTime(stats.lastDeliveryAt),
    lastImpressionAt: isoTime(stats.lastImpressionAt),
    lastClickAt: isoTime(stats.lastClickAt),
    lastFollowAt: isoTime(stats.lastFollowAt),
    placementBreakdown: (listOf(placementStat)(first(stats, FIELDS.placements)) ?? []).sort(
      (a, b) => b.impressions - a.impressions,
    ),
    dailyBreakdown: (listOf(dailyStat)(first(stats, FIELDS.days)) ?? []).sort(
      (a, b) => (Date.parse(a.date) || 0) - (Date.parse(b.date) || 0),
    ),
  }
}

const AUTHOR = {
  page: fieldPaths('userDetails.pageId pageId page_id page.page_id page.id'),
  person: fieldPaths('userDetails.userId user.user_id user.id user_id author_user_id'),
  name: fieldPaths('userDetails.name page.name user.name author_name'),
  isPage: fieldPaths('userDetails.is_page'),
}

/** Reads the promoted post, in the app's format or the server's. Some posts mix the two. */
function postSnapshotIn(value: unknown): FeedItem | null {
  if (!isRecord(value)) return null
  const content = value.content || value.postDetails
  const post = value.postTemplateType
    ? usablePost(value)
    : mapBackendPostToFeedItem({ ...value, content })
  if (!post) return null
  const { userDetails: author } = post
  const userDetails = {
    ...author,
    // A page has a numeric and a text id. Prefer the number: screens are opened with it.
    pageId: first(value, AUTHOR.page, number) ?? first(value, AUTHOR.page, filled),
    userId: first(value, AUTHOR.person, filled) ?? author.userId,
    name: first(value, AUTHOR.name, filled) ?? author.name,
    is_page: first(value, AUTHOR.isPage, flag) ?? author.is_page,
  }
  return { ...post, userDetails }
}

function amountsIn(raw: AnyRecord, pricing: AnyRecord, startDate: string, endDate: string) {
  const readAmount = (name: string) =>
    amount(raw[name]) ?? parseFormattedCurrencyAmount(pricing[`${name}Formatted`])
  const durationDays = countOf(raw.durationDays) || daysFromTo(startDate, endDate)
  const dailyBudget = readAmount('dailyBudget') ?? 0
  const totalBudget = readAmount('totalBudget') ?? toHundredths(dailyBudget * durationDays)
  const vatAmount =
    readAmount('vatAmount') ?? toHundredths(totalBudget * (number(pricing.vatRate) ?? 0.15))
  const totalCharge = readAmount('totalCharge') ?? toHundredths(totalBudget + vatAmount)
  return { durationDays, dailyBudget, totalBudget, vatAmount, totalCharge }
}

/**
 * Reads a campaign that the server has sent or the phone has stored; `undefined` if it has no id.
 * Does not apply the limits for new promotions: a paid campaign can be outside them.
 */
export const readCampaign: Reader<AdCampaign> = (value) => {
  if (!isRecord(value)) return undefined
  const otherId = filled(value.backendCampaignId)
  const id = filled(value.id) ?? otherId
  if (!id) return undefined
  const payload = recordIn(value.source_payload ?? value.sourcePayload)
  const pricing = recordIn(isRecord(payload.pricing) ? payload.pricing : value.pricing)
  const createdAt = isoTime(value.createdAt) ?? isoTime(value.updatedAt) ?? today()
  const startDate = dayIn(
    filled(value.startDate) ?? filled(value.startedAt) ?? createdAt,
    dayIn(createdAt, today()),
  )
  const endDate = dayIn(value.endDate, startDate)
  return {
    id,
    backendCampaignId: otherId === id ? undefined : otherId,
    postId: filled(value.postId) ?? '',
    status: keyIn(STATUSES, value.status) ?? 'draft',
    goal: keyIn(AD_GOAL_OPTIONS, value.goal) ?? 'automatic',
    cta: keyIn(AD_CTA_OPTIONS, value.cta) ?? 'NONE',
    ctaUrl: filled(value.ctaUrl),
    startDate,
    endDate,
    ...amountsIn(value, pricing, startDate, endDate),
    paidBefore: amount(value.paidBefore),
    currency: (filled(pricing.currency) ?? filled(value.currency) ?? '').toUpperCase(),
    placements: sanitizePlacements(value.placements),
    targeting: sanitizeTargeting(value.targeting),
    createdAt,
    updatedAt: isoTime(value.updatedAt) ?? createdAt,
    startedAt: isoTime(value.startedAt),
    pausedAt: isoTime(value.pausedAt),
    stoppedAt: isoTime(value.stoppedAt),
    endedAt: isoTime(value.endedAt),
    answeredAt: number(value.answeredAt),
    paymentRef: filled(value.paymentRef),
    checkoutUrl: filled(value.checkoutUrl),
    postSnapshot: postSnapshotIn(value.postSnapshot),
    stats: sanitizeStats(value.stats),
  }
}
