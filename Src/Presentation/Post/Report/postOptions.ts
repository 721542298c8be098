import type { IconName } from '@/Presentation/Components/Pictures/Icon'
import type { ReportSheetAction } from '@/Presentation/Post/Owner/postMenu'

/** What the menu of a post has to know to choose its options. */
export interface PostMenuState {
  isOwnPost?: boolean
  /** False for a page's helpers who may not edit its posts. */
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
  /** The translation key of the label; by default the name of the action. */
  label?: 'unsave'
}

const includeIf = (condition: boolean | undefined, option: PostOption): PostOption[] =>
  condition ? [option] : []

/** The options in the menu of a post, from top to bottom. */
export function getMenuOptions(post: PostMenuState): PostOption[] {
  const share = includeIf(post.showShareAction, { action: 'share', icon: 'arrow-redo-outline' })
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
    ...includeIf(
      post.mayFollow,
      post.isFollowing
        ? { action: 'unfollow', icon: 'person-remove-outline' }
        : { action: 'follow', icon: 'person-add-outline' },
    ),
    ...includeIf(post.mayBlock, { action: 'block', icon: 'ban-outline' }),
    { action: 'not_interested', icon: 'eye-off-outline' },
    post.isSaved
      ? { action: 'save', icon: 'bookmark', label: 'unsave' }
      : { action: 'save', icon: 'bookmark-outline' },
  ]
}
