import type { AdButton, AdGoal, AdPlacement } from './campaign'

/** The goals that a promotion can have, in the order in which the form offers them. */
export const AD_GOAL_OPTIONS: Record<
  AdGoal,
  {
    reachMultiplier: number
    costPerResult: number
    /** What the results of this goal are called, in English: sent to the server. */
    actionLabel: string
  }
> = {
  automatic: { reachMultiplier: 1.08, costPerResult: 6.5, actionLabel: 'results' },
  conversations: { reachMultiplier: 0.86, costPerResult: 10.5, actionLabel: 'conversations' },
  video_views: { reachMultiplier: 1.32, costPerResult: 2.9, actionLabel: 'video views' },
  followers: { reachMultiplier: 0.78, costPerResult: 13.2, actionLabel: 'followers' },
  engagement: { reachMultiplier: 1, costPerResult: 5.3, actionLabel: 'engagements' },
}

/** The buttons under a promoted post, and whether they need a link. */
export const AD_CTA_OPTIONS: Record<AdButton, { requiresUrl: boolean }> = {
  NONE: { requiresUrl: false },
  LEARN_MORE: { requiresUrl: true },
  SEND_MESSAGE: { requiresUrl: false },
  FOLLOW: { requiresUrl: false },
  SIGN_UP: { requiresUrl: true },
  SHOP_NOW: { requiresUrl: true },
  BOOK_NOW: { requiresUrl: true },
  CONTACT_US: { requiresUrl: true },
}

/** Where promoted posts show, and how well each place delivers. */
export const AD_PLACEMENT_OPTIONS: Record<AdPlacement, { deliveryWeight: number }> = {
  feed: { deliveryWeight: 1 },
  feels: { deliveryWeight: 0.88 },
  tarntalk: { deliveryWeight: 0.74 },
}

export const keysOf = <Key extends string>(options: Record<Key, unknown>): Key[] =>
  Object.keys(options) as Key[]

/** The key if `options` has it; otherwise `undefined`. */
export const parseOption = <Key extends string>(
  options: Record<Key, unknown>,
  key: unknown,
): Key | undefined =>
  typeof key === 'string' && Object.hasOwn(options, key.trim()) ? (key.trim() as Key) : undefined
