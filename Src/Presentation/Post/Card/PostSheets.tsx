import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import type { ReportSheetAction } from '@/Presentation/Post/Owner/postMenu'
import { ReportSheet } from '@/Presentation/Post/Report/ReportSheet'
import { authorKey, pageIdOf } from '@/Services/Posts/reading/postAuthor'
import type { FeedItem } from '@/Services/Posts/reading/records'

export { ShareSheet, type ShareSheetProps } from '@/Presentation/Post/Sheets/ShareSheet'

interface PostMenuSheetProps {
  visible: boolean
  onClose(): void
  post: FeedItem
  isSaved: boolean
  isPinned: boolean
  isFollowing: boolean
  isOwnPost: boolean
  /** False for a page's post: only people can be blocked. */
  mayBlock: boolean
  onAction(action: ReportSheetAction): void
}

export function PostMenuSheet({ post, ...menu }: PostMenuSheetProps) {
  const { rights } = useActor()
  return (
    <ReportSheet
      {...menu}
      mayChange={rights.can_create_posts || !pageIdOf(post.userDetails)}
      postId={post.id}
      showShareAction
      mayFollow={authorKey(post.userDetails) !== ''}
    />
  )
}
