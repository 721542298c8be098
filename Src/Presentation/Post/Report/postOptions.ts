import type { IconName } from '@/Presentation/Components/Pictures/Icon'
import type { ReportSheetAction } from '@/Presentation/Post/Owner/postMenu'

/** What the menu has to know of a post. */
export interface PostFacts {
  isOwnPost?: boolean
  /** Not everybody who helps with a page may change what it posts. */
  mayChange?: boolean
  isSaved?: boolean
  isPinned?: boolean
  isFollowing?: boolean
  showShareAction?: boolean
  mayFollow?: boolean
  mayBlock?: boolean
}

interface PostOption {
  action: ReportSheetAction
  icon: IconName
  /** Its text, when that is not named like the action. */
  label?: 'unsave'
}

const onlyIf = (isOffered: boolean | undefined, option: PostOption): PostOption[] =>
  isOffered ? [option] : []

/** What the viewer can do with a post, in the order in which it is offered. */
export function postOptions(post: PostFacts): PostOption[] {
  const share = onlyIf(post.showShareAction, { action: 'share', icon: 'arrow-redo-outline' })
  if (post.isOwnPost) {
    if (!post.mayChange) return share
    return [
      ...share,
      { action: 'edit', icon: 'create-outline' },
      post.isPinned ? { action: 'unpin', icon: 'pin-outline' } : { action: 'pin', icon: 'pin' },
      { action: 'delete', icon: 'trash-outline' },
    ]
  }
  return [
    ...share,
    { action: 'report', icon: 'flag-outline' },
    { action: 'copyright', icon: 'document-text-outline' },
    ...onlyIf(
      post.mayFollow,
      post.isFollowing
        ? { action: 'unfollow', icon: 'person-remove-outline' }
        : { action: 'follow', icon: 'person-add-outline' },
    ),
    ...onlyIf(post.mayBlock, { action: 'block', icon: 'ban-outline' }),
    { action: 'not_interested', icon: 'eye-off-outline' },
    post.isSaved
      ? { action: 'save', icon: 'bookmark', label: 'unsave' }
      : { action: 'save', icon: 'bookmark-outline' },
  ]
}
