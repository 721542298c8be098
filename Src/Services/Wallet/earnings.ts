import { API_ENDPOINTS } from '@/Core/Network'
import {
  listParser,
  nonEmptyText,
  parseId,
  parseNumber,
  recordOrEmpty,
  recordParser,
  withDefaults,
} from '@/Core/parsers'
import type { Id } from '@/Core/types'
import { cacheFor } from '@/Services/cacheFor'
import { parseListResponse } from '@/Services/parseListResponse'
import { requireParsed } from '@/Services/requireParsed'
import { server } from '@/Services/server'
import { parseTime } from '@/Services/timestamps'
import { DEFAULT_MINIMUM, isTrue } from './records'

/** What the signed-in person has earned with their posts, in dollars. */
export interface EarningsOverview {
  enabled?: boolean
  eligible?: boolean
  minimumFollowers?: number
  followers?: number
  totalEarning?: number
  thisMonthEarning?: number
  balance?: { available?: number; lifetimeWithdrawn?: number }
  lastCalculatedAt?: string
}

/** What the service pays for views, likes and comments: dollars, despite the names with "Bdt". */
export interface EarningsConfig {
  baseRatePer1kViews?: number
  likeRateBdt?: number
  commentRateBdt?: number
  /** Factors for the earnings from views, by the share of the video that people watch. */
  watchTimeTiers?: { maxPercent: number; multiplier: number }[]
}

export interface PostEarning {
  postId: Id
  postType?: string
  mediaType?: string
  caption?: string
  thumbnailUrl?: string
  mediaUrl?: string
  views?: number
  likes?: number
  comments?: number
  avgWatchPercent?: number
  watchMultiplier?: number
  baseRate?: number
  viewEarning?: number
  likeEarning?: number
  commentEarning?: number
  totalEarning?: number
  watchTimeTotal?: number
  lastCycleDelta?: number
}

interface PostEarnings {
  items: PostEarning[]
  /** The number of all posts that earn, including those missing in `items`. */
  total: number
}

const parseEarnings = withDefaults(
  recordParser<EarningsOverview>({
    enabled: isTrue,
    eligible: isTrue,
    minimumFollowers: parseNumber,
    followers: parseNumber,
    totalEarning: parseNumber,
    thisMonthEarning: parseNumber,
    balance: recordParser({ available: parseNumber, lifetimeWithdrawn: parseNumber }),
    lastCalculatedAt: parseTime,
  }),
  DEFAULT_MINIMUM,
)

const parseConfig = recordParser<EarningsConfig>({
  baseRatePer1kViews: parseNumber,
  likeRateBdt: parseNumber,
  commentRateBdt: parseNumber,
  watchTimeTiers: listParser(
    recordParser<{ maxPercent: number; multiplier: number }>(
      { maxPercent: parseNumber, multiplier: parseNumber },
      ['maxPercent', 'multiplier'],
    ),
  ),
})

const parsePostEarning = recordParser<PostEarning>(
  {
    postId: parseId,
    postType: nonEmptyText,
    mediaType: nonEmptyText,
    caption: nonEmptyText,
    thumbnailUrl: nonEmptyText,
    mediaUrl: nonEmptyText,
    views: parseNumber,
    likes: parseNumber,
    comments: parseNumber,
    avgWatchPercent: parseNumber,
    watchMultiplier: parseNumber,
    baseRate: parseNumber,
    viewEarning: parseNumber,
    likeEarning: parseNumber,
    commentEarning: parseNumber,
    totalEarning: parseNumber,
    watchTimeTotal: parseNumber,
    lastCycleDelta: parseNumber,
  },
  ['postId'],
)

const { wallet } = API_ENDPOINTS
const [EARNINGS_CACHE_MS, CONFIG_CACHE_MS] = [180_000, 1_800_000]
const MAX_POSTS = 100

export const fetchEarningsOverview = cacheFor(EARNINGS_CACHE_MS, async () =>
  requireParsed(parseEarnings(await server.get(wallet.earnings))),
)

export const fetchPostEarnings = cacheFor(EARNINGS_CACHE_MS, async (): Promise<PostEarnings> => {
  const response = await server.get(wallet.earningsPosts, { limit: MAX_POSTS })
  const items = requireParsed(listParser(parsePostEarning)(parseListResponse(response)))
  return { items, total: parseNumber(recordOrEmpty(response).total) ?? items.length }
})

export const fetchEarningsConfig = cacheFor(CONFIG_CACHE_MS, async () =>
  requireParsed(parseConfig(await server.get(wallet.earningsConfig))),
)

/** Clears the cached earnings, for a manual refresh or after turning monetization on or off. */
export function clearEarningsCache(): void {
  fetchEarningsOverview.clear()
  fetchPostEarnings.clear()
}
