import type { Id } from '@/Core/types'
import type { Reactions } from '@/Services/Posts/lists/listChanges'
import type { FeedItem } from '@/Services/Posts/reading/records'

/**
 * Called by a card to update its post in the lists. Reactions, votes, pins, deletions and blocks
 * are shown at once, and undone by another call if the server refuses. `postKey` comes from
 * `getFeedItemStableKey`, `author` from `authorKey`: a page and a person can have the same id.
 *
 * A list has to pass the same object at each render: a new one would render every card again.
 */
export interface PostCallbacks {
  /** `reactions`: the new reactions of the post, which replace those in the lists. */
  onLikeSuccess?(postKey: string, reactions: Reactions): void
  /** Like `onLikeSuccess`, for a reaction to a single photo or video of the post. */
  onPhotoLikeSuccess?(postKey: string, mediaId: Id, reactions: Reactions): void
  onVoteSuccess?(postKey: string, voted: boolean, voteCount: number): void
  onViewRecorded?(postKey: string, viewCount: number): void
  onDeleteSuccess?(postKey: string): void
  /** Puts the post back in its place. */
  onDeleteFailed?(postKey: string): void
  onPinStatusChange?(postKey: string, isPinned: boolean): void
  onBlock?(author: string): void
  onBlockFailed?(author: string): void
  onNotInterested?(postKey: string): void
  onSaveToggle?(postKey: string, isSaved: boolean): void
  /** `post`: what the next screen shows until it has loaded the post itself. */
  onPostPress?(postKey: string, post: FeedItem): void
}

export interface SinglePostProps {
  post: FeedItem
  callbacks?: PostCallbacks
  /** Set if the card shows one of several photos or videos of a post: reactions then go to it. */
  mediaId?: Id
  /** With `mediaId`: the complete post, which people edit, save and share. */
  fullPost?: FeedItem
  /** Ignores all touches, as in the preview of a promotion. */
  isPreview?: boolean
  showFullSingleImage?: boolean
  /** Shows all of a long text from the start. */
  showFullText?: boolean
  showViews?: boolean
  showPinnedBadge?: boolean
  /** Whether the header may have a follow button; true by default. */
  showFollowing?: boolean
  /** Whether the author may have the buttons for analytics and promotion; true by default. */
  showOwnerInsights?: boolean
}
