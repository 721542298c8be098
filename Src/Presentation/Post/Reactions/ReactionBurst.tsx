import { useEffect, useEffectEvent } from 'react'
import { StyleSheet } from 'react-native'
import Animated, {
  Easing,
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { Picture } from '@/Platform/photos/Picture'
import { reactionKind } from '@/Presentation/Post/Engagement/reactionKinds'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'

interface ReactionBurstProps {
  kind: string
  /** Default: the size for the reaction button of a post. */
  size?: number
  onEnd(): void
}

/** The chosen reaction rises from the button and fades. */
export function ReactionBurst({ kind, size: customSize, onEnd }: ReactionBurstProps) {
  const { OrientationRS } = useResponsiveSize()
  const size = customSize ?? OrientationRS(64)
  const progress = useSharedValue(0)
  const finish = useEffectEvent(onEnd)
  useEffect(() => {
    const notify = () => finish()
    const rise = { duration: 1310, easing: Easing.out(Easing.quad) }
    progress.value = withTiming(1, rise, (isFinished) => {
      if (isFinished) scheduleOnRN(notify)
    })
  }, [progress])
  const riseStyle = useAnimatedStyle(() => ({
    opacity: interpolate(progress.value, [0, 0.3, 0.6, 1], [0, 1, 1, 0]),
    transform: [
      { translateY: -88 * progress.value },
      { scale: interpolate(progress.value, [0, 0.4, 0.55, 1], [0.35, 1.15, 1, 1]) },
    ],
  }))
  return (
    <Animated.View aria-hidden style={[styles.burst, riseStyle]}>
      <Picture
        source={reactionKind(kind).animation}
        fit="contain"
        style={{ width: size, height: size }}
      />
    </Animated.View>
  )
}

const styles = StyleSheet.create({
  burst: { position: 'absolute', bottom: 30, alignSelf: 'center', pointerEvents: 'none' },
})
