import type { AppNavigation } from '@/Core/Navigation/routes'
import { mapFeedPostsToFeels } from '@/Services/Posts/feelEntries'
import type { FeedItem, SharedPostSummary } from '@/Services/Posts/records'

/** Opens the pager of all videos at this one. */
export function openVideo(
  navigation: AppNavigation,
  post: FeedItem | (SharedPostSummary & Partial<FeedItem>),
): void {
  const [initialPost] = mapFeedPostsToFeels([post])
  if (initialPost?.id === undefined) return
  const initialPostId = String(initialPost.id)
  // Another key each time, so that the pager also hears of the second opening of a video.
  const initialFeelKey = [initialPostId, initialPost.video, Date.now()].join(':')
  navigation.navigate(
    'MainApp',
    { screen: 'FeelsStack', params: { initialPost, initialPostId, initialFeelKey } },
    { pop: true },
  )
}
