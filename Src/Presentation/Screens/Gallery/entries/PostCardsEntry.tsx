import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useTypedSelector } from '@/Core/Store/store'
import { SinglePost } from '@/Presentation/Components/Post/SinglePost'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { fetchFeed } from '@/Services/Posts/fetchPosts'
import { getFeedItemStableKey, mapBackendPosts } from '@/Services/Posts/mapPost'
import type { FeedItem } from '@/Services/Posts/records'

/** The first posts of the viewer's feed, in every layout that the sample data has. */
export function PostCardsEntry() {
  const palette = useDravikTheme()
  const token = useTypedSelector((state) => state.user.token)
  const [posts, setPosts] = useState<FeedItem[]>([])
  useEffect(() => {
    fetchFeed({ limit: 60 }, token).then(
      (reply) => setPosts(mapBackendPosts(reply.responseObject)),
      console.error,
    )
  }, [token])
  return (
    <View style={[styles.list, { backgroundColor: palette.base_300 }]}>
      {posts.map((post) => (
        <SinglePost key={getFeedItemStableKey(post)} post={post} showPinnedBadge />
      ))}
    </View>
  )
}

const styles = StyleSheet.create({ list: { gap: 8, marginHorizontal: -16 } })
