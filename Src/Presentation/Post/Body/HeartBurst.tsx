import { useEffect, useEffectEvent } from 'react'
import { StyleSheet } from 'react-native'
import Animated, {
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { Icon } from '@/Presentation/Components/Pictures/Icon'

/** Animates a heart after a double tap. Unmount it in `onEnd`. */
export function HeartBurst({ onEnd }: { onEnd(): void }) {
  const progress = useSharedValue(0)
  const finish = useEffectEvent(onEnd)
  useEffect(() => {
    const notify = () => finish()
    progress.value = withTiming(1, { duration: 800 }, () => {
      scheduleOnRN(notify)
    })
  }, [progress])
  const burstStyle = useAnimatedStyle(() => ({
    opacity: interpolate(progress.value, [0, 0.15, 0.7, 1], [0, 1, 1, 0]),
    transform: [{ scale: interpolate(progress.value, [0, 0.25, 0.4, 1], [0.3, 1.2, 1, 1]) }],
  }))
  return (
    <Animated.View aria-hidden style={[styles.overlay, burstStyle]}>
      <Icon name="heart" size={104} color="white" style={styles.heart} />
    </Animated.View>
  )
}

const styles = StyleSheet.create({
  overlay: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  heart: {
    textShadowColor: 'rgba(0,0,0,0.35)',
    textShadowOffset: { width: 0, height: 2 },
    textShadowRadius: 16,
  },
})
