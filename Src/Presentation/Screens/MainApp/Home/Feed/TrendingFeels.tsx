import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffect, useState } from 'react'
import { Pressable, StyleSheet } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { Picture } from '@/Platform/photos/Picture'
import { Strip } from '@/Presentation/Components/Cards/Strip'
import { openFullFeels } from '@/Presentation/Post/Engagement/openFullFeels'
import { useTranslation } from '@/Presentation/Translations/translator'
import {
  cachedTrendingVideos,
  loadTrendingVideos,
  onTrendingVideosChange,
} from '@/Services/Dodar/trendingVideos'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'

/** A row of popular short videos between the first posts. Renders nothing if there are none. */
export function TrendingFeels() {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const [videos, setVideos] = useState(cachedTrendingVideos)
  useEffect(() => onTrendingVideosChange(() => setVideos(cachedTrendingVideos())), [])
  useFocusEffect(
    useCallback(() => {
      let isFocused = true
      loadTrendingVideos().then(
        (loaded) => isFocused && setVideos(loaded),
        (error) => console.warn('Trending videos were not loaded', error),
      )
      return () => {
        isFocused = false
      }
    }, []),
  )
  if (!videos.length) return null
  return (
    <Strip
      testID="trending-videos"
      title={t('trendingFeels.title')}
      moreLabel={t('trendingFeels.viewAll')}
      onMore={() => navigation.navigate('MainApp', { screen: 'FeelsStack' }, { pop: true })}
    >
      {videos.map((video) => (
        <Pressable
          key={getFeedItemStableKey(video)}
          role="button"
          aria-label={t('postCard.postBy', { name: video.userDetails.name })}
          onPress={() => openFullFeels(navigation, video)}
          style={({ pressed }) => [styles.card, pressed && styles.pressed]}
        >
          <Picture source={video.feelsData.videoThumbnail ?? null} style={styles.picture} />
        </Pressable>
      ))}
    </Strip>
  )
}

const styles = StyleSheet.create({
  card: {
    width: 128,
    height: 224,
    borderRadius: 14,
    overflow: 'hidden',
    backgroundColor: '#1a1a1a',
  },
  picture: { flex: 1 },
  pressed: { opacity: 0.8 },
})
