import type { Id } from '@/Core/types'
import type { Reactions } from '@/Services/Posts/lists/listChanges'
import type { FeedItem } from '@/Services/Posts/reading/records'

/**
 * What a card tells the list that holds its post, so that the list changes its own copy. A change
 * is told at once, and told back when the server refuses it. Posts are named by
 * `getFeedItemStableKey`, authors by `authorKey`, since a page and a person can have one number.
 *
 * A list keeps one such record for its whole life: a new one would redraw every card.
 */
export interface PostCallbacks {
  /** With how the reactions stand now, which the list takes over as it is. */
  onLikeSuccess?(postKey: string, reactions: Reactions): void
  /** From a card that stands for one photo of the post. */
  onPhotoLikeSuccess?(postKey: string, mediaId: Id, reactions: Reactions): void
  onVoteSuccess?(postKey: string, voted: boolean, voteCount: number): void
  onViewRecorded?(postKey: string, viewCount: number): void
  onDeleteSuccess?(postKey: string): void
  /** The post goes back to its place. */
  onDeleteFailed?(postKey: string): void
  onPinStatusChange?(postKey: string, isPinned: boolean): void
  onBlock?(author: string): void
  onBlockFailed?(author: string): void
  onNotInterested?(postKey: string): void
  onSaveToggle?(postKey: string, isSaved: boolean): void
  /** `post` lets the next screen begin with what is known. */
  onPostPress?(postKey: string, post: FeedItem): void
}

export interface SinglePostProps {
  post: FeedItem
  callbacks?: PostCallbacks
  /** The card stands for this one photo of the post: reactions go to the photo. */
  mediaId?: Id
  /** The post that the one photo belongs to: what people edit, save and pass on. */
  whole?: FeedItem
  /** Shows the post without letting anyone act on it, as the promotion preview does. */
  isPreview?: boolean
  showFullSingleImage?: boolean
  /** A long text begins unfolded. */
  showFullText?: boolean
  showViews?: boolean
  showPinnedBadge?: boolean
  /** Whether the header may offer to follow the author; yes unless told otherwise. */
  showFollowing?: boolean
  /** Whether the owner's buttons may show; yes unless told otherwise. */
  showOwnerInsights?: boolean
}
