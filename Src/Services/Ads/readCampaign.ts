import { parseAmount } from '@/Core/digits'
import {
  countOrZero,
  fieldPaths,
  listParser,
  nonEmptyText,
  type Parser,
  parseBoolean,
  parseNumber,
  readField,
  recordOrEmpty,
  textOrEmpty,
} from '@/Core/parsers'
import { type AnyRecord, isRecord } from '@/Core/records'
import { mapBackendPostToFeedItem } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { validatePost } from '@/Services/Posts/reading/validatePost'
import { parseTime } from '@/Services/timestamps'
import type {
  AdCampaign,
  AdCampaignStats,
  AdCounts,
  AdDailyStat,
  AdPlacementStat,
  AdStatus,
} from './campaign'
import { countDays, parseDay, today } from './days'
import { AD_CTA_OPTIONS, AD_GOAL_OPTIONS, parseOption } from './options'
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
export const roundMoney = (value: number) => Math.round(value * 100) / 100

/** Reads an amount. Empty, missing and negative values give `undefined`, not 0. */
const parseMoney: Parser<number> = (value) => {
  const parsed = parseNumber(value)
  return parsed !== undefined && parsed >= 0 ? roundMoney(parsed) : undefined
}

/** Reads an amount that is formatted for people: "BDT 1,234.50". */
export function parseFormattedCurrencyAmount(value: unknown): number | undefined {
  const formatted = textOrEmpty(value)
  if (formatted.includes('-')) return undefined
  const parsed = parseAmount(formatted.replace(/[^\d০-৯.,]/g, ''))
  return parsed === undefined ? undefined : roundMoney(parsed)
}

const FIELD_PATHS = {
  spend: fieldPaths('spend spent'),
  uniqueImpressions: fieldPaths('uniqueImpressions unique'),
  placement: fieldPaths('placement key name id'),
  date: fieldPaths('date day label bucket'),
  placements: fieldPaths('placementBreakdown placementStats byPlacement placements'),
  days: fieldPaths('dailyBreakdown dailyStats dailySeries trend trends insightSeries'),
}

const parseCounts = (record: AnyRecord): AdCounts & { spend?: number } => {
  const spend = parseMoney(readField(record, FIELD_PATHS.spend))
  return {
    impressions: countOrZero(record.impressions),
    uniqueImpressions: countOrZero(readField(record, FIELD_PATHS.uniqueImpressions)),
    clicks: countOrZero(record.clicks),
    follows: countOrZero(record.follows),
    ...(spend !== undefined && { spend }),
  }
}

const parsePlacementStat: Parser<AdPlacementStat> = (value) => {
  const record = recordOrEmpty(value)
  const placement = nonEmptyText(readField(record, FIELD_PATHS.placement))?.toLowerCase()
  return placement ? { placement, ...parseCounts(record) } : undefined
}

const parseDailyStat: Parser<AdDailyStat> = (value) => {
  const record = recordOrEmpty(value)
  const date = nonEmptyText(readField(record, FIELD_PATHS.date))
  return date ? { date, ...parseCounts(record) } : undefined
}

export function sanitizeStats(value: unknown): AdCampaignStats {
  const stats = recordOrEmpty(value)
  const { spend: _, ...counts } = parseCounts(stats)
  const guaranteedImpressions = countOrZero(stats.guaranteedImpressions)
  const remaining = countOrZero(stats.remainingGuaranteedImpressions)
  return {
    ...counts,
    guaranteedImpressions,
    deliveredImpressions: countOrZero(stats.deliveredImpressions),
    remainingGuaranteedImpressions: guaranteedImpressions
      ? Math.min(guaranteedImpressions, remaining)
      : remaining,
    lastDeliveryAt: parseTime(stats.lastDeliveryAt),
    lastImpressionAt: parseTime(stats.lastImpressionAt),
    lastClickAt: parseTime(stats.lastClickAt),
    lastFollowAt: parseTime(stats.lastFollowAt),
    placementBreakdown: (
      listParser(parsePlacementStat)(readField(stats, FIELD_PATHS.placements)) ?? []
    ).sort((a, b) => b.impressions - a.impressions),
    dailyBreakdown: (listParser(parseDailyStat)(readField(stats, FIELD_PATHS.days)) ?? []).sort(
      (a, b) => (Date.parse(a.date) || 0) - (Date.parse(b.date) || 0),
    ),
  }
}

const AUTHOR_PATHS = {
  pageId: fieldPaths('userDetails.pageId pageId page_id page.page_id page.id'),
  userId: fieldPaths('userDetails.userId user.user_id user.id user_id author_user_id'),
  name: fieldPaths('userDetails.name page.name user.name author_name'),
  isPage: fieldPaths('userDetails.is_page'),
}

/** Reads the promoted post, in the app's format or the server's. Some posts mix the two. */
function parsePostSnapshot(value: unknown): FeedItem | null {
  if (!isRecord(value)) return null
  const content = value.content || value.postDetails
  const post = value.postTemplateType
    ? validatePost(value)
    : mapBackendPostToFeedItem({ ...value, content })
  if (!post) return null
  const { userDetails: author } = post
  const userDetails = {
    ...author,
    // A page has a numeric and a text id. Prefer the number: screens are opened with it.
    pageId:
      readField(value, AUTHOR_PATHS.pageId, parseNumber) ??
      readField(value, AUTHOR_PATHS.pageId, nonEmptyText),
    userId: readField(value, AUTHOR_PATHS.userId, nonEmptyText) ?? author.userId,
    name: readField(value, AUTHOR_PATHS.name, nonEmptyText) ?? author.name,
    is_page: readField(value, AUTHOR_PATHS.isPage, parseBoolean) ?? author.is_page,
  }
  return { ...post, userDetails }
}

function parseAmounts(raw: AnyRecord, pricing: AnyRecord, startDate: string, endDate: string) {
  const readAmount = (name: string) =>
    parseMoney(raw[name]) ?? parseFormattedCurrencyAmount(pricing[`${name}Formatted`])
  const durationDays = countOrZero(raw.durationDays) || countDays(startDate, endDate)
  const dailyBudget = readAmount('dailyBudget') ?? 0
  const totalBudget = readAmount('totalBudget') ?? roundMoney(dailyBudget * durationDays)
  const vatAmount =
    readAmount('vatAmount') ?? roundMoney(totalBudget * (parseNumber(pricing.vatRate) ?? 0.15))
  const totalCharge = readAmount('totalCharge') ?? roundMoney(totalBudget + vatAmount)
  return { durationDays, dailyBudget, totalBudget, vatAmount, totalCharge }
}

/**
 * Reads a campaign that the server has sent or the phone has stored; `undefined` if it has no id.
 * Does not apply the limits for budget and duration: a paid campaign can be outside them.
 */
export const readCampaign: Parser<AdCampaign> = (value) => {
  if (!isRecord(value)) return undefined
  const otherId = nonEmptyText(value.backendCampaignId)
  const id = nonEmptyText(value.id) ?? otherId
  if (!id) return undefined
  const payload = recordOrEmpty(value.source_payload ?? value.sourcePayload)
  const pricing = recordOrEmpty(isRecord(payload.pricing) ? payload.pricing : value.pricing)
  const createdAt = parseTime(value.createdAt) ?? parseTime(value.updatedAt) ?? today()
  const startDate = parseDay(
    nonEmptyText(value.startDate) ?? nonEmptyText(value.startedAt) ?? createdAt,
    parseDay(createdAt, today()),
  )
  const endDate = parseDay(value.endDate, startDate)
  return {
    id,
    backendCampaignId: otherId === id ? undefined : otherId,
    postId: nonEmptyText(value.postId) ?? '',
    status: parseOption(STATUSES, value.status) ?? 'draft',
    goal: parseOption(AD_GOAL_OPTIONS, value.goal) ?? 'automatic',
    cta: parseOption(AD_CTA_OPTIONS, value.cta) ?? 'NONE',
    ctaUrl: nonEmptyText(value.ctaUrl),
    startDate,
    endDate,
    ...parseAmounts(value, pricing, startDate, endDate),
    paidBefore: parseMoney(value.paidBefore),
    currency: (nonEmptyText(pricing.currency) ?? nonEmptyText(value.currency) ?? '').toUpperCase(),
    placements: sanitizePlacements(value.placements),
    targeting: sanitizeTargeting(value.targeting),
    createdAt,
    updatedAt: parseTime(value.updatedAt) ?? createdAt,
    startedAt: parseTime(value.startedAt),
    pausedAt: parseTime(value.pausedAt),
    stoppedAt: parseTime(value.stoppedAt),
    endedAt: parseTime(value.endedAt),
    answeredAt: parseNumber(value.answeredAt),
    paymentRef: nonEmptyText(value.paymentRef),
    checkoutUrl: nonEmptyText(value.checkoutUrl),
    postSnapshot: parsePostSnapshot(value.postSnapshot),
    stats: sanitizeStats(value.stats),
  }
}
