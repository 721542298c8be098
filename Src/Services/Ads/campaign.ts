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
  /** "below" and "upto" know only the older end. */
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
  /** By their English names. */
  interests: string[]
  /** The server's categories behind the interests, where there are any. */
  categoryIds: number[]
  audienceName?: string
  /** Others are reached too when they seem interested. */
  advantagePlus: boolean
  age: AdAge
}

/** What a person decides about a promotion. Days are texts as in `days.ts`. */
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
 * A promotion as the manager shows it. Those that are or were paid for change by the server's word
 * only; what a person plans to change is a draft beside it.
 */
export interface AdCampaign extends AdPlan, AdPrice {
  id: string
  /** The id under which this app has paid for it. */
  backendCampaignId?: string
  postId: string
  status: AdStatus
  /** Of a plan for what runs: what was paid for that by then. */
  paidBefore?: number
  durationDays: number
  /** Empty while nobody knows it. */
  currency: string
  createdAt: string
  updatedAt: string
  startedAt?: string
  pausedAt?: string
  stoppedAt?: string
  endedAt?: string
  /** When the server last answered about this one: its lists may not know of that yet. */
  answeredAt?: number
  paymentRef?: string
  /** There while money is missing in the wallet that pays. */
  checkoutUrl?: string
  postSnapshot: FeedItem | null
  stats: AdCampaignStats
}
