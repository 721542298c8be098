import { useEffect, useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { useTypedSelector } from '@/Core/Store/store'
import { Picture } from '@/Platform/photos/Picture'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { useIsNextVideo, useMayPlay } from '@/Presentation/Post/Engagement/VisibleVideos'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { FeedItem, FeelsData } from '@/Services/Posts/reading/records'
import { normalizeFeedAspectRatio } from './aspectRatio'
import { InlineVideo } from './InlineVideo'
import { useDoubleTap } from './useDoubleTap'

interface FeelsPostProps {
  data: FeelsData
  /** The post whose card shows the video; for a shared video, the post that shares it. */
  postId: FeedItem['id']
  onOpenFullFeels?(): void
  onDoubleTapLike?(): void
  /** The video has played long enough to count as seen. */
  onRecordView?(): void
  onWatchTime?(seconds: number): void
}

/** Keeps the player for a moment: a video scrolled out and right back in continues to play. */
const UNMOUNT_DELAY_MS = 250
const LONG_PRESS_MS = 400

/**
 * A short video in a card: a thumbnail, or a player while the video autoplays or preloads. A press
 * opens the video in the pager of all videos.
 */
export function FeelsPost({
  data,
  postId,
  onOpenFullFeels,
  onDoubleTapLike,
  onRecordView,
  onWatchTime,
}: FeelsPostProps) {
  const { t } = useTranslation()
  const onTap = useDoubleTap(onOpenFullFeels, onDoubleTapLike)
  const isAutoplayOn = useTypedSelector(({ user }) => user.autoplayEnabled)
  const isActive = useMayPlay(postId, data.id) && isAutoplayOn
  const isNext = useIsNextVideo(data.videoUrl)
  const needsPlayer = isActive || isNext
  const [hasPlayer, setHasPlayer] = useState(needsPlayer)
  if (needsPlayer && !hasPlayer) setHasPlayer(true)
  useEffect(() => {
    if (needsPlayer || !hasPlayer) return
    const timer = setTimeout(() => setHasPlayer(false), UNMOUNT_DELAY_MS)
    return () => clearTimeout(timer)
  }, [needsPlayer, hasPlayer])

  return (
    <View
      style={[
        styles.box,
        { aspectRatio: normalizeFeedAspectRatio(data.thumbnailMeta?.aspectRatio) },
      ]}
    >
      {hasPlayer ? (
        <InlineVideo
          key={data.id}
          data={data}
          isActive={isActive}
          onRecordView={onRecordView}
          onWatchTime={onWatchTime}
        >
          <Pressable
            role="button"
            aria-label={t('postCard.playVideo')}
            onPress={onTap}
            onLongPress={onOpenFullFeels}
            delayLongPress={LONG_PRESS_MS}
            style={StyleSheet.absoluteFill}
          />
        </InlineVideo>
      ) : (
        <Pressable
          role="button"
          aria-label={t('postCard.playVideo')}
          onPress={onTap}
          onLongPress={onOpenFullFeels}
          delayLongPress={LONG_PRESS_MS}
          style={({ pressed }) => [styles.thumbnail, pressed && styles.pressed]}
        >
          <Picture source={data.videoThumbnail || null} style={StyleSheet.absoluteFill} />
          <View style={styles.play}>
            <Icon name="play" size={30} color="white" style={styles.glyph} />
          </View>
        </Pressable>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  box: { backgroundColor: 'black', overflow: 'hidden' },
  thumbnail: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.95 },
  play: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 64,
    height: 64,
    borderRadius: 32,
    backgroundColor: 'rgba(0,0,0,0.45)',
  },
  // Centres the play triangle, which is too far left within its icon.
  glyph: { marginLeft: 4 },
})
