import { cacheProfilePosts, getCachedProfilePosts } from '@/Core/Storage/caches/profiles'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { withoutHidden } from '@/Services/Posts/lists/hiddenPosts'
import { withRecentPosts } from '@/Services/Posts/lists/recentPosts'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { usablePosts } from '@/Services/Posts/reading/usablePost'
import {
  type Author,
  loadAuthorPosts,
  matchesPostFilter,
  type PostTab,
} from '@/Services/Profiles/profilePosts'

/** These the server picks out; the others are picked from all. */
const BY_SERVER: PostTab[] = ['food', 'blood', 'essentials']

interface ProfilePosts {
  /** Names the list; null: there is nothing to load yet. */
  name: string | null
  author: Author
  tab: PostTab
  /** Under which name the phone keeps the newest. */
  storedAs: string
  perPage: number
  /** Which posts are one's own, on one's own profile. */
  isOwn?(post: FeedItem): boolean
}

/** The posts of a person or a page, of one tab at a time; older ones come as the viewer scrolls. */
export function useProfilePosts(wanted: ProfilePosts) {
  const { name, author, tab, storedAs, perPage, isOwn } = wanted
  const known = () => withoutHidden(usablePosts(getCachedProfilePosts(storedAs)))
  const posts = usePagedList<FeedItem>(name && `${name} ${tab}`, {
    keyOf: getFeedItemStableKey,
    async load({ offset }) {
      const category = BY_SERVER.includes(tab) ? tab : undefined
      const query = { limit: perPage, offset, category }
      const { posts, received } = await loadAuthorPosts(author, query)
      const all = isOwn && !offset ? withRecentPosts(posts, isOwn) : posts
      return { rows: all.filter((post) => matchesPostFilter(post, tab)), received }
    },
    stored: () => known().filter((post) => matchesPostFilter(post, tab)),
    store(rows) {
      // One's own are gone when the server has none.
      if (tab === 'all' && (isOwn || rows.length)) cacheProfilePosts(storedAs, rows)
    },
    fewest: 3,
  })
  return {
    ...posts,
    /** The first ones of all tabs, whichever is shown. */
    newest: (tab === 'all' ? posts.rows : known()).slice(0, perPage),
  }
}
