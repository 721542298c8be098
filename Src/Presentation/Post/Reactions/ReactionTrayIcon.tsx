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
  isOther: boolean
  onPress(): void
  ref?: Ref<View>
}

const lively = { damping: 12, stiffness: 280 }
const calm = { damping: 14, stiffness: 260 }

/** A reaction in the tray. Under the finger it grows and shows its name, while others shrink. */
export function ReactionTrayIcon({
  reactionType,
  iconIndex,
  size,
  isPointed,
  isOther,
  onPress,
  ref,
}: ReactionTrayIconProps) {
  const { t } = useTranslation()
  const arrival = useSharedValue(0)
  useEffect(() => {
    arrival.value = withDelay(iconIndex * 30, withTiming(1, { duration: 250 }))
  }, [arrival, iconIndex])

  const grown = isPointed ? 1.5 : isOther ? 0.8 : 1
  const arrived = useAnimatedStyle(() => ({
    opacity: arrival.value,
    transform: [{ translateY: 20 * (1 - arrival.value) }, { scale: Math.max(0.01, arrival.value) }],
  }))
  const moved = useAnimatedStyle(
    () => ({
      transform: [
        { translateY: withSpring(isPointed ? -18 : 0, isPointed ? lively : calm) },
        { scale: withSpring(grown, isPointed ? lively : calm) },
      ],
    }),
    [isPointed, grown],
  )
  const named = useAnimatedStyle(
    () => ({
      opacity: withTiming(isPointed ? 1 : 0, { duration: 120 }),
      transform: [{ translateY: withSpring(isPointed ? 0 : 12, calm) }],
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
      <Animated.View style={arrived}>
        <Animated.View style={moved}>
          <Picture
            source={reactionKind(reactionType).moving}
            fit="contain"
            style={{ width: size, height: size }}
          />
        </Animated.View>
      </Animated.View>
      <Animated.View aria-hidden style={[styles.name, named]}>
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
