import { useEffect } from 'react'
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'
import Animated, {
  cancelAnimation,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated'
import { animateProgress } from '@/Platform/look/animateProgress'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Recording } from './recording'

interface CaptureButtonProps {
  state: Recording['name']
  enabled: boolean
  /** The maximum length of the recording in seconds: the progress ring fills in that time. */
  getMaxSeconds(): number
  onPress(): void
}

const RING_SIZE = 84
const RED = '#ff4040'

/** Starts and stops a recording, and shows how much of its time is over. */
export function CaptureButton({ state, enabled, getMaxSeconds, onPress }: CaptureButtonProps) {
  const { t } = useTranslation()
  const recordingProgress = useSharedValue(0)
  const buttonScale = useSharedValue(1)
  const isRecording = state === 'recording'
  const isStarting = state === 'starting'
  // biome-ignore lint/correctness/useExhaustiveDependencies: `getMaxSeconds` is called once, at the start
  useEffect(() => {
    buttonScale.value = withTiming(isRecording ? 1.2 : 1, { duration: 200 })
    if (!isRecording) return
    recordingProgress.value = animateProgress(getMaxSeconds() * 1000)
    return () => {
      cancelAnimation(recordingProgress)
      recordingProgress.value = 0
    }
  }, [isRecording, recordingProgress, buttonScale])
  const discStyle = useAnimatedStyle(() => ({ transform: [{ scale: buttonScale.value }] }))
  const label =
    isRecording || isStarting ? 'stop' : state === 'countingDown' ? 'cancelCountdown' : 'record'
  return (
    <Pressable
      role="button"
      accessibilityLabel={t(`recorder.${label}`)}
      disabled={!enabled || state === 'stopping' || state === 'handingOver'}
      onPress={onPress}
      style={({ pressed }) => [styles.button, (pressed || !enabled) && styles.faint]}
    >
      <View style={styles.track} />
      <HalfRing progress={recordingProgress} side="right" />
      <HalfRing progress={recordingProgress} side="left" />
      {isStarting ? (
        <ActivityIndicator color="#FFFFFF" size={40} />
      ) : (
        <Animated.View style={[styles.disc, isRecording && styles.square, discStyle]} />
      )}
    </Pressable>
  )
}

/** Half of the progress ring. The right half fills first, then the left one. */
function HalfRing({ progress, side }: { progress: SharedValue<number>; side: 'left' | 'right' }) {
  const isRight = side === 'right'
  const arcStyle = useAnimatedStyle(() => {
    const filled = isRight ? Math.min(0.5, progress.value) : Math.max(0, progress.value - 0.5)
    return { transform: [{ rotate: `${(isRight ? 225 : 45) + filled * 360}deg` }] }
  })
  return (
    <View style={[styles.half, isRight ? styles.right : styles.left]}>
      <Animated.View
        style={[styles.arc, isRight ? styles.arcOfRight : styles.arcOfLeft, arcStyle]}
      />
    </View>
  )
}

const circle = { width: RING_SIZE, height: RING_SIZE, borderRadius: RING_SIZE / 2, borderWidth: 5 }

const styles = StyleSheet.create({
  button: { width: RING_SIZE, height: RING_SIZE, alignItems: 'center', justifyContent: 'center' },
  faint: { opacity: 0.6 },
  track: { ...circle, position: 'absolute', borderColor: 'rgba(255, 255, 255, 0.45)' },
  half: {
    position: 'absolute',
    top: 0,
    width: RING_SIZE / 2,
    height: RING_SIZE,
    overflow: 'hidden',
  },
  right: { right: 0 },
  left: { left: 0 },
  arc: {
    ...circle,
    position: 'absolute',
    top: 0,
    borderColor: 'transparent',
    borderTopColor: RED,
    borderRightColor: RED,
  },
  arcOfRight: { right: 0 },
  arcOfLeft: { left: 0 },
  disc: { width: 56, height: 56, borderRadius: 28, backgroundColor: RED },
  square: { borderRadius: 12, width: 44, height: 44 },
})
