import type { FeedItem } from '@/Services/Posts/reading/records'

export type AdGoal = 'automatic' | 'conversations' | 'video_views' | 'followers' | 'engagement'

export type AdButton =
  | 'NONE'
  | 'LEARN_MORE'
  | 'SEND_MESSAGE'
  | 'FOLLOW'
  | 'SIGN_UP'
  | 'SHOP_NOW'
  | 'BOOK_NOW'
  | 'CONTACT_US'

export type AdPlacement = 'feed' | 'feels' | 'tarntalk'

export type AdStatus = 'draft' | 'pending_payment' | 'running' | 'paused' | 'stopped' | 'completed'

export interface AdAge {
  /** With "below" (such as "below 30") or "upto" ("up to 30"), the person sets only `maxAge`. */
  mode: 'range' | 'below' | 'upto'
  minAge: number
  maxAge: number
}

/** Who gets to see a campaign. */
export interface AdTargeting {
  locationName: string
  locationQuery: string
  radiusKm: number
  gender: 'all' | 'men' | 'women'
  /** English names, whatever the language of the app. */
  interests: string[]
  /** The ids of the server's categories for these interests. Some interests have none. */
  categoryIds: number[]
  audienceName?: string
  /** Whether to show the campaign also to people outside this audience who seem interested. */
  advantagePlus: boolean
  age: AdAge
}

/** What the person chooses for a promotion. Days are strings as described in `days.ts`. */
export interface AdPlan {
  goal: AdGoal
  cta: AdButton
  ctaUrl?: string
  startDate: string
  endDate: string
  dailyBudget: number
  placements: AdPlacement[]
  targeting: AdTargeting
}

export interface AdPrice {
  totalBudget: number
  vatAmount: number
  totalCharge: number
}

export interface AdCounts {
  impressions: number
  uniqueImpressions: number
  clicks: number
  follows: number
}

export type AdPlacementStat = AdCounts & { placement: string; spend?: number }
export type AdDailyStat = AdCounts & { date: string; spend?: number }

export interface AdCampaignStats extends AdCounts {
  guaranteedImpressions: number
  deliveredImpressions: number
  remainingGuaranteedImpressions: number
  lastDeliveryAt?: string
  lastImpressionAt?: string
  lastClickAt?: string
  lastFollowAt?: string
  /** Most impressions first. */
  placementBreakdown: AdPlacementStat[]
  /** Oldest first. */
  dailyBreakdown: AdDailyStat[]
}

/**
 * A promotion. Once it is paid, only the server's responses change it: a changed plan stays in a
 * separate draft until that is paid, too.
 */
export interface AdCampaign extends AdPlan, AdPrice {
  id: string
  /** The id that the app made and sent with the payment. `id` is usually the server's own. */
  backendCampaignId?: string
  postId: string
  status: AdStatus
  /** For changes to a live campaign: what that campaign had cost when this draft was saved. */
  paidBefore?: number
  durationDays: number
  /** Empty if unknown. */
  currency: string
  createdAt: string
  updatedAt: string
  startedAt?: string
  pausedAt?: string
  stoppedAt?: string
  endedAt?: string
  /** When the server last confirmed a change: lists loaded soon after may not include it yet. */
  answeredAt?: number
  paymentRef?: string
  /** A checkout page for the campaign. Set while the wallet balance is too low to pay for it. */
  checkoutUrl?: string
  postSnapshot: FeedItem | null
  stats: AdCampaignStats
}
