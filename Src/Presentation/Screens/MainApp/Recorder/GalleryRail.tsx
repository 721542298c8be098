import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useState } from 'react'
import { Pressable, ScrollView, StyleSheet } from 'react-native'
import { askPermission } from '@/Platform/phone/permissions'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { Picture } from '@/Platform/photos/Picture'
import { recentVideos } from '@/Platform/videos/recentVideos'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'

const MAX_SHOWN = 5

let hasAsked = false

/** Loads the phone's latest videos. Asks for permission only once per start of the app. */
async function loadLatestVideos(): Promise<PickedMedia[]> {
  if (!hasAsked) await askPermission('videos')
  hasAsked = true
  return recentVideos(MAX_SHOWN)
}

/** A button for the gallery and, with permission, the latest videos of the phone. */
export function GalleryRail({ onChoose }: { onChoose(video?: PickedMedia): void }) {
  const { t, language } = useTranslation()
  const [videos, setVideos] = useState<PickedMedia[]>([])
  useFocusEffect(
    useCallback(() => {
      let isCurrent = true
      loadLatestVideos().then(
        (loaded) => isCurrent && setVideos(loaded),
        (error) => console.warn('Recent videos load error:', error),
      )
      return () => {
        isCurrent = false
      }
    }, []),
  )
  const latestStill = videos[0]?.still
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.rail}
      style={styles.frame}
    >
      <Pressable
        role="button"
        accessibilityLabel={t('recorder.gallery')}
        onPress={() => onChoose()}
        style={[styles.launcher, styles.centred]}
      >
        {latestStill ? (
          <Picture source={latestStill} style={StyleSheet.absoluteFill} />
        ) : (
          <Icon name="images-outline" size={22} color="#FFFFFF" />
        )}
      </Pressable>
      {videos.map((video, i) => (
        <Pressable
          key={video.address}
          role="button"
          accessibilityLabel={t('recorder.recentVideo', { number: formatDigits(i + 1, language) })}
          onPress={() => onChoose(video)}
          style={[styles.bubble, styles.centred]}
        >
          {video.still ? (
            <Picture source={video.still} style={StyleSheet.absoluteFill} />
          ) : (
            <Icon name="videocam" size={18} color="#FFFFFF" />
          )}
        </Pressable>
      ))}
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  frame: { flexGrow: 0 },
  rail: { alignItems: 'center', gap: 10, paddingHorizontal: 16, minHeight: 52 },
  centred: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  launcher: {
    width: 46,
    height: 46,
    borderRadius: 12,
    borderWidth: 2,
    borderColor: '#FFFFFF',
    backgroundColor: 'rgba(0, 0, 0, 0.4)',
  },
  bubble: {
    width: 44,
    height: 44,
    borderRadius: 22,
    backgroundColor: 'rgba(255, 255, 255, 0.2)',
  },
})
