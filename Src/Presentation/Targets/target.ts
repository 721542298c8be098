/** A place in the app that a notification, a push message or a link leads to. */
export type Target =
  | { type: 'home' | 'notifications' | 'messages' | 'campaigns' }
  /** A screen of the person's own tab. */
  | { type: 'own'; screen: 'ProfileScreen' | 'VerifyAccountScreen' | 'WalletScreen' }
  /** The login that waits: this one, or the latest. */
  | { type: 'devices'; requestToken?: string; opensLatest?: boolean }
  /** `template` "feels": a short video, which plays in its pager. */
  | { type: 'post'; postId: string; template?: string }
  | { type: 'person'; userId: string }
  | { type: 'page'; pageId: string }
  | { type: 'contest'; contestId: string }
  | { type: 'story'; storyId: string }
  /** Where an upload of this kind shows up. */
  | { type: 'upload'; kind: string }

export const OWN_PROFILE: Target = { type: 'own', screen: 'ProfileScreen' }
export const WALLET: Target = { type: 'own', screen: 'WalletScreen' }
