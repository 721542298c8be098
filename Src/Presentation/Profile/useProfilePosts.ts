import { cacheProfilePosts, getCachedProfilePosts } from '@/Core/Storage/caches/profiles'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { withoutHidden } from '@/Services/Posts/lists/hiddenPosts'
import { reapplyRecentChanges } from '@/Services/Posts/lists/postLists'
import { prependRecentPosts } from '@/Services/Posts/lists/recentPosts'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { validatePosts } from '@/Services/Posts/reading/validatePost'
import {
  type Author,
  loadAuthorPosts,
  matchesPostFilter,
  type PostTab,
} from '@/Services/Profiles/profilePosts'

/** The tabs by which the server can filter posts; the app's own filter runs for all tabs. */
const SERVER_TABS: PostTab[] = ['food', 'blood', 'essentials']
/** Larger pages for the tab of videos, as they may be rare among the posts. */
const VIDEO_TAB_PAGE_SIZE = 50

interface ProfilePostsOptions {
  /** Identifies the list; null: there is nothing to load yet. */
  listName: string | null
  author: Author
  tab: PostTab
  /** The cache key for the newest posts. */
  cacheKey: string
  perPage: number
  /** Only for one's own profile: picks the just published posts that belong on it. */
  ownPostFilter?(post: FeedItem): boolean
}

/** The posts in one tab of a profile; older ones load as the viewer scrolls. */
export function useProfilePosts(options: ProfilePostsOptions) {
  const { listName, author, tab, cacheKey, perPage, ownPostFilter } = options
  // The `0` reapplies all recent changes: the cache may lack any of them.
  const cachedPosts = () =>
    reapplyRecentChanges(withoutHidden(validatePosts(getCachedProfilePosts(cacheKey))), 0)
  const list = usePagedList<FeedItem>(listName && `${listName} ${tab}`, {
    keyOf: getFeedItemStableKey,
    async load({ offset }) {
      const category = SERVER_TABS.includes(tab) ? tab : undefined
      const limit = tab === 'feels' ? VIDEO_TAB_PAGE_SIZE : perPage
      const query = { limit, offset, category }
      const { posts, receivedCount } = await loadAuthorPosts(author, query)
      const allPosts = ownPostFilter && !offset ? prependRecentPosts(posts, ownPostFilter) : posts
      return { rows: allPosts.filter((post) => matchesPostFilter(post, tab)), receivedCount }
    },
    getCached: () => cachedPosts().filter((post) => matchesPostFilter(post, tab)),
    saveToCache(rows) {
      // On somebody else's profile, no posts may mean that they are hidden: keep the cached ones.
      if (tab === 'all' && (ownPostFilter || rows.length)) cacheProfilePosts(cacheKey, rows)
    },
    minRows: 3,
  })
  return {
    ...list,
    /** The newest known posts of all tabs, whichever tab is selected. */
    newest: (tab === 'all' ? list.rows : cachedPosts()).slice(0, perPage),
  }
}
