import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useState } from 'react'
import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { currentToken } from '@/Core/Session/token'
import { Picture } from '@/Platform/photos/Picture'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { openVideo } from '@/Presentation/Components/Post/Engagement/openVideo'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { getFeedItemStableKey } from '@/Services/Posts/mapPost'
import { knownTrendingVideos, loadTrendingVideos } from '@/Services/Videos/trendingVideos'

/** Short videos that many people watch, among the first posts. Nothing while there are none. */
export function TrendingFeels() {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const [videos, setVideos] = useState(knownTrendingVideos)
  useFocusEffect(
    useCallback(() => {
      let isHere = true
      loadTrendingVideos(currentToken()).then(
        (loaded) => isHere && setVideos(loaded),
        (error) => console.warn('Trending videos were not loaded', error),
      )
      return () => {
        isHere = false
      }
    }, []),
  )
  if (!videos.length) return null
  return (
    <View
      testID="trending-videos"
      style={[styles.panel, { backgroundColor: surfaceColour(palette) }]}
    >
      <View style={styles.head}>
        <CommonTypography role="heading" fontFamily="Bold">
          {t('trendingFeels.title')}
        </CommonTypography>
        <Pressable
          role="button"
          hitSlop={12}
          onPress={() => navigation.navigate('MainApp', { screen: 'FeelsStack' }, { pop: true })}
        >
          <CommonTypography variant="semiRegular" fontFamily="Medium" color="primary">
            {t('trendingFeels.viewAll')}
          </CommonTypography>
        </Pressable>
      </View>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.cards}
      >
        {videos.map((video) => (
          <Pressable
            key={getFeedItemStableKey(video)}
            role="button"
            aria-label={t('postCard.postBy', { name: video.userDetails.name })}
            onPress={() => openVideo(navigation, video)}
            style={({ pressed }) => [styles.card, pressed && styles.pressed]}
          >
            <Picture source={video.feelsData?.videoThumbnail ?? null} style={styles.picture} />
          </Pressable>
        ))}
      </ScrollView>
    </View>
  )
}

const styles = StyleSheet.create({
  panel: { marginBottom: 6, paddingVertical: 14, gap: 12 },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
  },
  cards: { gap: 10, paddingHorizontal: 16 },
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
