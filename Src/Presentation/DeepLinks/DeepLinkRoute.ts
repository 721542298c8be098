import type { OnSide, PostOpening } from '@/Core/Navigation/routes'

/** A place in the app that a notification, a push message or a link leads to. */
export type DeepLinkRoute = OnSide & Place

type Place =
  | { type: 'home' | 'myProfile' | 'notifications' | 'wallet' | 'verification' }
  /** `writer`: the person whose message it is about. */
  | { type: 'message'; writer?: string }
  /** `template` "feels": a short video, which plays in its pager. */
  | (PostOpening & { type: 'post'; postId: string; template?: string })
  | { type: 'profile'; userId: string }
  | { type: 'page'; pageId: string }
  | { type: 'contest'; contestId: string }
  /** That of the campaign, or of the post that it advertises. */
  | { type: 'adCampaign'; campaignId?: string; postId?: string }
  /** The login that waits: this one, or the latest. */
  | { type: 'deviceSecurity'; requestToken?: string; opensLatest?: boolean }
  | { type: 'story'; storyId: string }
  /** Where an upload of this kind shows up. */
  | { type: 'upload'; kind: string }
