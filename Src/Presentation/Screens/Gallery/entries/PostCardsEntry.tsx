import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { SinglePost } from '@/Presentation/Post/Card/SinglePost'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { fetchFeedPage } from '@/Services/Posts/lists/feedPages'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'

/** A key for the look of a post's card: posts with the same key look alike. */
const layoutKey = (post: FeedItem) =>
  JSON.stringify([
    post.postTemplateType,
    post.images?.length,
    !!post.feelsData,
    post.images?.length === 1 && !post.contest && post.primaryMediaMeta?.aspectRatio,
    post.postDetails.length > 140 && post.postTemplateType === 'backgroundPost',
    post.originalPost?.postTemplateType,
    post.originalPost?.is_18_plus,
    post.is_18_plus,
    post.moderation_status,
    post.sponsoredMeta?.ctaKey,
    !!post.contest,
    post.blood_request?.status,
    post.product_request?.type,
  ])

/** The first post of each look that occurs in the feed's first 300 posts. */
export function PostCardsEntry() {
  const palette = useDravikTheme()
  const [posts, setPosts] = useState<FeedItem[]>([])
  useEffect(() => {
    const pages = [0, 100, 200].map((offset) => fetchFeedPage({ limit: 100, offset }))
    Promise.all(pages).then((loadedPages) => {
      const byLayout = new Map<string, FeedItem>()
      for (const post of loadedPages.flatMap(({ rows }) => rows).reverse()) {
        byLayout.set(layoutKey(post), post)
      }
      setPosts([...byLayout.values()].reverse())
    }, console.error)
  }, [])
  return (
    <View style={[styles.list, { backgroundColor: palette.base_300 }]}>
      {posts.map((post) => (
        <SinglePost key={getFeedItemStableKey(post)} post={post} showPinnedBadge />
      ))}
    </View>
  )
}

const styles = StyleSheet.create({ list: { gap: 8, marginHorizontal: -16 } })
