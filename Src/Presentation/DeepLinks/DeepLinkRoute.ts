import type { PostOpenOptions, WithActor } from '@/Core/Navigation/routes'

/** A place in the app that a notification, a push message or a link leads to. */
export type DeepLinkRoute = WithActor & Target

type Target =
  | { type: 'home' | 'myProfile' | 'notifications' | 'wallet' | 'verification' }
  /** The inbox, and on top the unread chat with `writer` (a user id) if the inbox lacks it. */
  | { type: 'message'; writer?: string }
  /** `template`: "feels" opens the post in the video pager, except for guests. */
  | (PostOpenOptions & { type: 'post'; postId: string; template?: string })
  | { type: 'profile'; userId: string }
  | { type: 'page'; pageId: string }
  | { type: 'contest'; contestId: string }
  /** The campaign with this id, or else the post's newest one; without both ids, all campaigns. */
  | { type: 'adCampaign'; campaignId?: string; postId?: string }
  /** The login to approve: the one with this token, or the latest. */
  | { type: 'deviceSecurity'; requestToken?: string; opensLatest?: boolean }
  | { type: 'story'; storyId: string }
  /** The screen on which an upload of this kind appears. */
  | { type: 'upload'; kind: string }
