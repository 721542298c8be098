import { useEffect, useState } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { showToast } from '@/Platform/dialogs/toast'
import { PostMenuSheet, ShareSheet } from '@/Presentation/Post/Card/PostSheets'
import type { PostCallbacks } from '@/Presentation/Post/Card/post.types'
import { isOwnPost } from '@/Presentation/Post/Card/postRules'
import { usePostEngagement } from '@/Presentation/Post/Engagement/usePostEngagement'
import { handleMenuAction, mayBlock, withEngagement } from '@/Presentation/Post/Owner/postMenu'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { FeelEntry } from '@/Services/Dodar/videoPosts'
import { hidePost } from '@/Services/Posts/lists/hiddenPosts'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import { isPostSaved } from '@/Services/SavedPosts/savedPosts'
import type { VideoSheet } from './pagerStore'

interface DodarSheetsProps {
  post: FeelEntry
  /** Which of the two sheets is open. Closed ones stay mounted for their closing animation. */
  open?: VideoSheet
  setOpenSheet(sheet?: VideoSheet): void
  callbacks: PostCallbacks
}

/** The menu and share sheets of a video: rendered once for all videos, in the app's own colours. */
export function DodarSheets({ post, open: openSheet, setOpenSheet, callbacks }: DodarSheetsProps) {
  const { t } = useTranslation()
  const actor = useActor()
  const engagement = usePostEngagement(post, { callbacks })
  const [isSaved, setSaved] = useState(false)
  const isMenu = openSheet === 'menu'
  useEffect(() => {
    if (isMenu) void isPostSaved(post.id, post.post_id).then(setSaved)
  }, [isMenu, post.id, post.post_id])

  const hide = () => {
    const key = getFeedItemStableKey(post)
    hidePost(key)
    callbacks.onNotInterested?.(key)
    showToast({ title: t('dodar.hidden'), preset: 'done' })
  }
  return (
    <>
      <PostMenuSheet
        visible={isMenu}
        onClose={() => setOpenSheet()}
        post={post}
        isSaved={isSaved}
        isPinned={engagement.state.pinned}
        isFollowing={engagement.state.following}
        isOwnPost={isOwnPost(post.userDetails, actor)}
        mayBlock={mayBlock(post)}
        onAction={(action) =>
          handleMenuAction(action, {
            post: withEngagement(post, engagement.state),
            engagement,
            callbacks,
            actingPage: actor.page,
            onShare: () => setOpenSheet('share'),
            onHide: hide,
          })
        }
      />
      <ShareSheet visible={openSheet === 'share'} onClose={() => setOpenSheet()} post={post} />
    </>
  )
}
