import type { FeedItem } from '@/Services/Posts/records'
import type { PostMenuAction } from './postMenu'

export interface PostMenuSheetProps {
  visible: boolean
  onClose(): void
  post: FeedItem
  isSaved: boolean
  isPinned: boolean
  isFollowing: boolean
  isOwnPost: boolean
  /** Only people can be blocked. */
  mayBlock: boolean
  onAction(action: PostMenuAction): void
}

export function PostMenuSheet(_: PostMenuSheetProps) {
  return null
}

export interface ShareSheetProps {
  visible: boolean
  onClose(): void
  post: FeedItem
}

export function ShareSheet(_: ShareSheetProps) {
  return null
}
