import type { AppNavigation, WithActor } from '@/Core/Navigation/routes'
import { requireSignIn } from '@/Presentation/Relations/guardedActions'
import { normalizeFeelsCacheEntries } from '@/Services/Dodar/videoPosts'
import { createVideoKey, videoRouteCache } from '@/Services/Dodar/videoRouteCache'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem, SharedPostSummary } from '@/Services/Posts/reading/records'

/** Opens the pager of all videos at this one. The actor stays the same as on the current screen. */
export function openFullFeels(
  navigation: AppNavigation,
  post: FeedItem | (SharedPostSummary & Partial<FeedItem>),
): void {
  // Nothing opens if the post has no valid video.
  if (!normalizeFeelsCacheEntries([post]).length || !requireSignIn()) return
  const initialPostId = getFeedItemStableKey(post)
  const initialFeelKey = videoRouteCache.put(createVideoKey(initialPostId), post)
  const { routes, index } = navigation.getState()
  const { actsAs: initialSide } = (routes[index]?.params ?? {}) as WithActor
  const params = { initialPostId, initialFeelKey, initialSide }
  navigation.navigate('MainApp', { screen: 'FeelsStack', params }, { pop: true })
}
