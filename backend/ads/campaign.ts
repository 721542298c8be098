/** What an advertiser's button says. */
export const buttonLabels = {
  NONE: null,
  LEARN_MORE: 'Learn more',
  SEND_MESSAGE: 'Send message',
  FOLLOW: 'Follow',
  SIGN_UP: 'Sign up',
  SHOP_NOW: 'Shop now',
  BOOK_NOW: 'Book now',
  CONTACT_US: 'Contact us',
} as const
export type Button = keyof typeof buttonLabels

/** A post of the sample world that is promoted, by its text id. */
export type PostAd = { post: string; cta: Button; ctaUrl?: string }

/** What the app gets to know of the campaign behind a post. */
export type SponsoredMeta = {
  campaignId: string
  campaignStatus: string
  ctaKey: Button
  ctaLabel: string | null
  ctaUrl?: string
  goalLabel: string
  targetSummary: string
}

export const goals = [
  'automatic',
  'conversations',
  'video_views',
  'followers',
  'engagement',
] as const
export const placements = ['feed', 'feels', 'tarntalk'] as const

/** What was delivered in one place on one day. */
export type Delivery = {
  date: string
  placement: string
  impressions: number
  uniqueImpressions: number
  clicks: number
  follows: number
}

/** What a person decides about a campaign. Days are texts that begin with the date. */
export type Plan = {
  goal: (typeof goals)[number]
  cta: Button
  ctaUrl?: string
  startDate: string
  endDate: string
  dailyBudget: number
  durationDays: number
  placements: string[]
  targeting: unknown
}

export type Campaign = Plan & {
  id: string
  /** The id that the app gave it. */
  backendCampaignId: string
  /** The person who made it, and the post, by number. */
  owner: number
  post: number
  status: 'pending_payment' | 'running' | 'paused' | 'stopped' | 'completed'
  createdAt: string
  updatedAt: string
  startedAt?: string
  pausedAt?: string
  stoppedAt?: string
  endedAt?: string
  /** In taka, all of it from the wallet of the post's author. */
  paid: number
  paymentRef?: string
  checkoutUrl?: string
  checkoutReturnUrlPrefix?: string
  deliveries: Delivery[]
  /** When each viewer's last view counted. */
  viewers: Map<number, number>
  lastImpressionAt?: string
  lastClickAt?: string
  lastFollowAt?: string
}

/** Campaigns run by the days of Dhaka. */
const dhakaAheadMs = 6 * 3_600_000
export const dhakaDay = (time = Date.now()) =>
  new Date(time + dhakaAheadMs).toISOString().slice(0, 10)

/** What is paid for may lie ahead. */
export const hasBegun = ({ startDate }: Plan) => startDate.slice(0, 10) <= dhakaDay()

/** Whether it is shown to people, which uses up its budget. */
export const isShown = (campaign: Campaign) => campaign.status === 'running' && hasBegun(campaign)
