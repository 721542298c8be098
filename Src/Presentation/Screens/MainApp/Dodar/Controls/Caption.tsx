import { useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import Animated, { useAnimatedStyle, withTiming } from 'react-native-reanimated'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { pressedState } from '@/Platform/touch/pressedState'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { VerifiedBadge } from '@/Presentation/Components/Pictures/VerifiedBadge'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { LineBelow } from '@/Presentation/Components/Texts/LineBelow'
import { openAuthor } from '@/Presentation/Post/Engagement/openAuthor'
import { useAsYourselfText } from '@/Presentation/Relations/useAsYourselfText'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { FeelEntry } from '@/Services/Dodar/videoPosts'
import { isPausedSound } from '@/Services/Music/mapMusic'
import { usePagerState } from '../pagerStore'
import { openSound } from './openSound'
import { useDelayed } from './useDelayed'

interface CaptionProps {
  post: FeelEntry
  isPaused: boolean
  isFollowing: boolean
  onFollow?(): void
}

const HIDE_AFTER_MS = 2200
const COLLAPSED_LINES = 3
const MAX_LINES = 14
const PAUSED_SOUND = '#FFB4B4'
/** Space below the caption for the seek bar, which appears when the video is paused. */
const SEEK_BAR_SPACE = 38

/** The author, text and sound of a video. They fade out in a longer pause, to show the picture. */
export function Caption({ post, isPaused, isFollowing, onFollow }: CaptionProps) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const asYourself = useAsYourselfText()
  const [isOpen, setOpen] = useState(false)
  const isAtRest = usePagerState(({ isPagingGestureActive }) => isPaused && !isPagingGestureActive)
  const isHidden = useDelayed(isAtRest, HIDE_AFTER_MS)
  const fadeStyle = useAnimatedStyle(() => {
    const duration = isHidden ? 120 : 180
    return {
      opacity: withTiming(isHidden ? 0 : 1, { duration }),
      transform: [{ translateY: withTiming(isHidden ? 18 : 0, { duration }) }],
    }
  })
  const { name, is_verified } = post.userDetails
  const { music, isSponsored, postDetails } = post
  const soundColour = isPausedSound(music) ? PAUSED_SOUND : 'white'

  return (
    // `box-none`: taps next to the texts reach the video.
    <Animated.View pointerEvents={isHidden ? 'none' : 'box-none'} style={[styles.block, fadeStyle]}>
      <View pointerEvents="box-none" style={styles.row}>
        {!!name && (
          <Pressable
            role="link"
            aria-label={t('postCard.profileOf', { name })}
            onPress={() => openAuthor(navigation, post.userDetails)}
            style={({ pressed }) => [styles.author, pressed && styles.pressed]}
          >
            <CommonTypography
              fontFamily="Bold"
              numberOfLines={1}
              textStyle={[styles.text, styles.name]}
            >
              {name}
            </CommonTypography>
            {is_verified && <VerifiedBadge />}
            {isSponsored && (
              <View style={styles.chip}>
                <CommonTypography variant="small" fontFamily="Medium" textStyle={styles.text}>
                  {t('postCard.promoted')}
                </CommonTypography>
              </View>
            )}
          </Pressable>
        )}
        {onFollow && !isSponsored && (
          <Pressable
            role="button"
            {...pressedState(isFollowing)}
            onPress={onFollow}
            style={({ pressed }) => [styles.follow, pressed && styles.pressed]}
          >
            <CommonTypography
              variant="semiRegular"
              fontFamily="Bold"
              textStyle={[styles.text, isFollowing && styles.quiet]}
            >
              {t(isFollowing ? 'postCard.following' : 'postCard.follow')}
              <LineBelow text={asYourself} />
            </CommonTypography>
          </Pressable>
        )}
      </View>
      {!!postDetails && (
        <CommonTypography
          variant="semiRegular"
          numberOfLines={isOpen ? MAX_LINES : COLLAPSED_LINES}
          onPress={() => setOpen(!isOpen)}
          textStyle={styles.text}
        >
          {postDetails}
        </CommonTypography>
      )}
      {!!music?.title && !isSponsored && (
        <Pressable
          role="link"
          hitSlop={8}
          onPress={() => openSound(navigation, post)}
          style={({ pressed }) => [styles.sound, pressed && styles.pressed]}
        >
          <Icon
            name={isPausedSound(music) ? 'volume-mute' : 'musical-notes'}
            size={14}
            color={soundColour}
          />
          <CommonTypography
            variant="small"
            numberOfLines={1}
            textStyle={[styles.text, styles.title, { color: soundColour }]}
          >
            {music.title}
          </CommonTypography>
        </Pressable>
      )}
    </Animated.View>
  )
}

const styles = StyleSheet.create({
  block: { flex: 1, gap: 6, paddingLeft: 16, paddingRight: 8, paddingBottom: SEEK_BAR_SPACE },
  row: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  author: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', minHeight: 36 },
  name: { flexShrink: 1 },
  text: {
    color: 'white',
    textShadowColor: 'rgba(0,0,0,0.6)',
    textShadowRadius: 4,
    textShadowOffset: { width: 0, height: 1 },
  },
  quiet: { opacity: 0.85 },
  chip: {
    marginLeft: 8,
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 10,
    backgroundColor: 'rgba(255,255,255,0.22)',
  },
  follow: { justifyContent: 'center', minHeight: 36, paddingHorizontal: 8 },
  sound: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 28 },
  title: { flexShrink: 1 },
  pressed: { opacity: 0.6 },
})
