import { useEffect, useRef } from 'react'
import { cacheFeed, clearCachedFeed, getCachedFeed } from '@/Core/Storage/caches/feed'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { fetchFeedPage, prefetchedFeedPage } from '@/Services/Posts/lists/feedPages'
import { withoutHidden } from '@/Services/Posts/lists/hiddenPosts'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { validatePosts } from '@/Services/Posts/reading/validatePost'
import type { FeedScope } from './feedScope'

/** The posts of a scope. Only the latest scope is cached, for when loading is slow or fails. */
export function useFeed({ key, query }: FeedScope) {
  const previousKey = useRef(key)
  useEffect(() => {
    if (key !== previousKey.current) clearCachedFeed()
    previousKey.current = key
  }, [key])
  return usePagedList<FeedItem>(JSON.stringify({ key, query }), {
    keyOf: getFeedItemStableKey,
    load: ({ offset }) => fetchFeedPage({ ...query, offset: offset || undefined }),
    getReadyPage: () => prefetchedFeedPage(query),
    getCached() {
      const posts = getCachedFeed(key)
      return posts && withoutHidden(validatePosts(posts))
    },
    cacheIsLastResort: true,
    saveToCache: (posts) => cacheFeed(posts, key),
    minRows: 3,
  })
}
