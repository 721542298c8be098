import type { AppNavigation } from '@/Core/Navigation/routes'
import { knownVideos, nameOpening } from '@/Services/Dodar/knownVideos'
import { normalizeFeelsCacheEntries } from '@/Services/Dodar/videoPosts'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem, SharedPostSummary } from '@/Services/Posts/reading/records'

/** Opens the pager of all videos at this one. */
export function openFullFeels(
  navigation: AppNavigation,
  post: FeedItem | (SharedPostSummary & Partial<FeedItem>),
): void {
  if (!normalizeFeelsCacheEntries([post]).length) return
  const initialPostId = getFeedItemStableKey(post)
  const initialFeelKey = knownVideos.keep(nameOpening(initialPostId), post)
  navigation.navigate(
    'MainApp',
    { screen: 'FeelsStack', params: { initialPostId, initialFeelKey } },
    { pop: true },
  )
}
