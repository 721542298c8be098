import { useIsFocused } from '@react-navigation/native'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { Video } from '@/Platform/players/Video'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { useIsForeground } from '@/Presentation/Hooks/useIsForeground'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { UploadMediaItem } from '@/Services/Uploads/uploadTask.types'

interface StoryMediaProps {
  media: UploadMediaItem
  /** Music is being chosen, or will replace the video's own sound. */
  isMuted: boolean
  onRemove(): void
}

/** The photo or video of a new story, not cropped. */
export function StoryMedia({ media, isMuted, onRemove }: StoryMediaProps) {
  const { t } = useTranslation()
  const [isPaused, setPaused] = useState(false)
  const isFocused = useIsFocused()
  const isVisible = useIsForeground() && isFocused
  const isVideo = media.kind === 'video'
  return (
    <View style={styles.page}>
      {isVideo ? (
        <Video
          source={media.address}
          paused={isPaused || !isVisible}
          muted={isMuted}
          loop
          style={styles.media}
          testID="story-video"
        />
      ) : (
        <Picture
          source={media.address}
          fit="contain"
          alt={t('stories.photo')}
          style={styles.media}
        />
      )}
      <View style={[styles.button, styles.remove]}>
        <RoundButton
          icon="trash-outline"
          color="on_primary"
          label={t('stories.removeMedia')}
          onPress={onRemove}
        />
      </View>
      {isVideo && (
        <View style={[styles.button, styles.play]}>
          <RoundButton
            icon={isPaused ? 'play' : 'pause'}
            color="on_primary"
            label={t(isPaused ? 'stories.play' : 'stories.pause')}
            onPress={() => setPaused(!isPaused)}
          />
        </View>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: 'black' },
  media: { ...StyleSheet.absoluteFill },
  button: { position: 'absolute', right: 16, borderRadius: 22, backgroundColor: '#1E1E22C7' },
  remove: { top: 16 },
  play: { bottom: 16 },
})
