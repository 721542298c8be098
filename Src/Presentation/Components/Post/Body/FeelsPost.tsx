import { Pressable, StyleSheet, View } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { FeedItem, FeelsData } from '@/Services/Posts/records'
import { Icon } from '../../Icon'
import { normalizeFeedAspectRatio } from '../Card/postHeights'
import { useTaps } from './useTaps'

export interface FeelsPostProps {
  data: FeelsData
  postId: FeedItem['id']
  onOpenFullFeels?(): void
  onDoubleTapLike?(): void
  onRecordView?(): void
  onWatchTime?(seconds: number): void
}

/** A short video by its still picture. A press opens it in the pager of all videos. */
export function FeelsPost({ data, onOpenFullFeels, onDoubleTapLike }: FeelsPostProps) {
  const { t } = useTranslation()
  const tap = useTaps(onOpenFullFeels, onDoubleTapLike)
  return (
    <Pressable
      role="button"
      aria-label={t('postCard.playVideo')}
      onPress={tap}
      onLongPress={onOpenFullFeels}
      style={({ pressed }) => [
        styles.box,
        { aspectRatio: normalizeFeedAspectRatio(data.thumbnailMeta?.aspectRatio) },
        pressed && styles.pressed,
      ]}
    >
      <Picture source={data.videoThumbnail || null} style={StyleSheet.absoluteFill} />
      <View style={styles.play}>
        <Icon name="play" size={30} color="white" style={styles.glyph} />
      </View>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center', backgroundColor: 'black' },
  pressed: { opacity: 0.95 },
  play: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 64,
    height: 64,
    borderRadius: 32,
    backgroundColor: 'rgba(0,0,0,0.45)',
  },
  // The triangle's middle lies left of its picture's.
  glyph: { marginLeft: 4 },
})
