import { API_ENDPOINTS } from '@/Core/Network'
import { filled, id, listOf, number, recordIn, recordOf, withDefaults } from '@/Core/readers'
import type { Id } from '@/Core/types'
import { keptFor } from '@/Services/keptFor'
import { listFromResponse } from '@/Services/listFromResponse'
import { requireParsed } from '@/Services/requireParsed'
import { server } from '@/Services/server'
import { isoTime } from '@/Services/timestamps'
import { USUAL_MINIMUM, yes } from './records'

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

const earningsIn = withDefaults(
  recordOf<EarningsOverview>({
    enabled: yes,
    eligible: yes,
    minimumFollowers: number,
    followers: number,
    totalEarning: number,
    thisMonthEarning: number,
    balance: recordOf({ available: number, lifetimeWithdrawn: number }),
    lastCalculatedAt: isoTime,
  }),
  USUAL_MINIMUM,
)

const configIn = recordOf<EarningsConfig>({
  baseRatePer1kViews: number,
  likeRateBdt: number,
  commentRateBdt: number,
  watchTimeTiers: listOf(
    recordOf<{ maxPercent: number; multiplier: number }>(
      { maxPercent: number, multiplier: number },
      ['maxPercent', 'multiplier'],
    ),
  ),
})

const postEarningIn = recordOf<PostEarning>(
  {
    postId: id,
    postType: filled,
    mediaType: filled,
    caption: filled,
    thumbnailUrl: filled,
    mediaUrl: filled,
    views: number,
    likes: number,
    comments: number,
    avgWatchPercent: number,
    watchMultiplier: number,
    baseRate: number,
    viewEarning: number,
    likeEarning: number,
    commentEarning: number,
    totalEarning: number,
    watchTimeTotal: number,
    lastCycleDelta: number,
  },
  ['postId'],
)

const { wallet } = API_ENDPOINTS
const [SHORT_MS, LONG_MS] = [180_000, 1_800_000]
const MAX_POSTS = 100

export const fetchEarningsOverview = keptFor(SHORT_MS, async () =>
  requireParsed(earningsIn(await server.get(wallet.earnings))),
)

export const fetchPostEarnings = keptFor(SHORT_MS, async (): Promise<PostEarnings> => {
  const response = await server.get(wallet.earningsPosts, { limit: MAX_POSTS })
  const items = requireParsed(listOf(postEarningIn)(listFromResponse(response)))
  return { items, total: number(recordIn(response).total) ?? items.length }
})

export const fetchEarningsConfig = keptFor(LONG_MS, async () =>
  requireParsed(configIn(await server.get(wallet.earningsConfig))),
)

/** Clears the cached earnings, for a manual refresh or after turning monetization on or off. */
export function forgetEarnings(): void {
  fetchEarningsOverview.forget()
  fetchPostEarnings.forget()
}
