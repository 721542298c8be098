import { type Ref, useEffect } from 'react'
import { Pressable, StyleSheet, type View } from 'react-native'
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSpring,
  withTiming,
} from 'react-native-reanimated'
import { Picture } from '@/Platform/photos/Picture'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { reactionKind } from '@/Presentation/Post/Engagement/reactionKinds'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ReactionType } from '@/Services/Posts/reading/records'

interface ReactionTrayIconProps {
  reactionType: ReactionType
  /** Delays the entrance: the icons appear one after the other. */
  iconIndex: number
  size: number
  isPointed: boolean
  /** Whether the finger points at another reaction. */
  isOtherPointed: boolean
  onPress(): void
  ref?: Ref<View>
}

const fastSpring = { damping: 12, stiffness: 280 }
const slowSpring = { damping: 14, stiffness: 260 }

/** A reaction in the tray. Under the finger it grows and shows its name, while others shrink. */
export function ReactionTrayIcon({
  reactionType,
  iconIndex,
  size,
  isPointed,
  isOtherPointed,
  onPress,
  ref,
}: ReactionTrayIconProps) {
  const { t } = useTranslation()
  const entrance = useSharedValue(0)
  useEffect(() => {
    entrance.value = withDelay(iconIndex * 30, withTiming(1, { duration: 250 }))
  }, [entrance, iconIndex])

  const scale = isPointed ? 1.5 : isOtherPointed ? 0.8 : 1
  const entranceStyle = useAnimatedStyle(() => ({
    opacity: entrance.value,
    transform: [
      { translateY: 20 * (1 - entrance.value) },
      { scale: Math.max(0.01, entrance.value) },
    ],
  }))
  const pointedStyle = useAnimatedStyle(
    () => ({
      transform: [
        { translateY: withSpring(isPointed ? -18 : 0, isPointed ? fastSpring : slowSpring) },
        { scale: withSpring(scale, isPointed ? fastSpring : slowSpring) },
      ],
    }),
    [isPointed, scale],
  )
  const nameStyle = useAnimatedStyle(
    () => ({
      opacity: withTiming(isPointed ? 1 : 0, { duration: 120 }),
      transform: [{ translateY: withSpring(isPointed ? 0 : 12, slowSpring) }],
    }),
    [isPointed],
  )

  return (
    <Pressable
      ref={ref}
      role="button"
      aria-label={t(`reactions.${reactionType}`)}
      onPress={onPress}
      style={styles.slot}
    >
      <Animated.View style={entranceStyle}>
        <Animated.View style={pointedStyle}>
          <Picture
            source={reactionKind(reactionType).animation}
            fit="contain"
            style={{ width: size, height: size }}
          />
        </Animated.View>
      </Animated.View>
      <Animated.View aria-hidden style={[styles.name, nameStyle]}>
        <CommonTypography
          variant="small"
          fontFamily="Bold"
          numberOfLines={1}
          allowFontScaling={false}
          textStyle={styles.nameText}
        >
          {t(`reactions.${reactionType}`)}
        </CommonTypography>
      </Animated.View>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  slot: {
    flex: 1,
    // Not a column: Android would make the name as narrow as the icon, and cut it off.
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
  },
  name: {
    position: 'absolute',
    bottom: '100%',
    marginBottom: 14,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 12,
    backgroundColor: 'rgba(0, 0, 0, 0.7)',
    pointerEvents: 'none',
  },
  nameText: { color: '#FFFFFF' },
})
