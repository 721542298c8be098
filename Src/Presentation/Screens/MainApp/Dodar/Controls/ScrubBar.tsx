import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { Picture } from '@/Platform/photos/Picture'
import { leftEdgeOf, progressAt } from './scrub'

interface ScrubBarProps {
  /** The playback position, from 0 to 1. */
  progress: number
  isDisabled: boolean
  thumbnail?: string
  /** Called when a touch begins and while it drags, and with `undefined` when it ends. */
  onScrub(progress?: number): void
  onSeek(progress: number): void
}

const THUMB_SIZE = 26
const SCRUB_INTERVAL_MS = 48
const PREVIEW_WIDTH = 52

/** A seek bar that follows the finger without re-rendering. Calls to `onScrub` are throttled. */
export function ScrubBar({ progress, isDisabled, thumbnail, onScrub, onSeek }: ScrubBarProps) {
  const seekProgress = useSharedValue(progress)
  const seekBarWidth = useSharedValue(0)
  const railExpansion = useSharedValue(0)
  const isTouched = useSharedValue(false)
  const reportedAt = useSharedValue(0)

  useEffect(() => {
    if (!isTouched.value) seekProgress.value = progress
  }, [progress, seekProgress, isTouched])

  const drag = Gesture.Pan()
    .enabled(!isDisabled)
    .activeOffsetX([-4, 4])
    .failOffsetY([-8, 8])
    .onBegin(() => {
      isTouched.value = true
      railExpansion.value = withTiming(1, { duration: 120 })
      scheduleOnRN(onScrub, seekProgress.value)
    })
    .onUpdate(({ x }) => {
      seekProgress.value = progressAt(x, seekBarWidth.value)
      const now = Date.now()
      if (now - reportedAt.value < SCRUB_INTERVAL_MS) return
      reportedAt.value = now
      scheduleOnRN(onScrub, seekProgress.value)
    })
    .onEnd((_, isSuccess) => {
      if (isSuccess) scheduleOnRN(onSeek, seekProgress.value)
    })
    // Also called after a touch that did not become a drag.
    .onFinalize(() => {
      isTouched.value = false
      railExpansion.value = withTiming(0, { duration: 160 })
      scheduleOnRN(onScrub, undefined)
    })

  const railStyle = useAnimatedStyle(() => ({ height: 6 + 6 * railExpansion.value }))
  const fillStyle = useAnimatedStyle(() => ({ width: seekProgress.value * seekBarWidth.value }))
  const thumbStyle = useAnimatedStyle(() => ({
    transform: [{ translateX: leftEdgeOf(THUMB_SIZE, seekProgress.value, seekBarWidth.value) }],
  }))
  const previewStyle = useAnimatedStyle(() => ({
    opacity: railExpansion.value,
    transform: [{ translateX: leftEdgeOf(PREVIEW_WIDTH, seekProgress.value, seekBarWidth.value) }],
  }))

  return (
    <GestureDetector gesture={drag} touchAction="pan-y">
      <View testID="scrub-bar" style={styles.zone}>
        {thumbnail && (
          <Animated.View style={[styles.preview, previewStyle]}>
            <Picture source={thumbnail} style={styles.picture} />
          </Animated.View>
        )}
        <View
          onLayout={({ nativeEvent: { layout } }) => {
            seekBarWidth.value = layout.width
          }}
          style={styles.line}
        >
          <Animated.View style={[styles.rail, railStyle]}>
            <Animated.View style={[styles.fill, fillStyle]} />
          </Animated.View>
          <Animated.View style={[styles.thumb, thumbStyle]} />
        </View>
      </View>
    </GestureDetector>
  )
}

const styles = StyleSheet.create({
  zone: { flex: 1, justifyContent: 'flex-end', height: 64 },
  line: { justifyContent: 'center', height: THUMB_SIZE },
  rail: {
    borderRadius: 6,
    overflow: 'hidden',
    backgroundColor: 'rgba(255,255,255,0.3)',
  },
  fill: { height: '100%', backgroundColor: 'white' },
  thumb: {
    position: 'absolute',
    width: THUMB_SIZE,
    height: THUMB_SIZE,
    borderRadius: THUMB_SIZE / 2,
    backgroundColor: 'white',
    boxShadow: '0 1px 4px rgba(0,0,0,0.4)',
  },
  preview: { position: 'absolute', left: 0, bottom: 40, pointerEvents: 'none' },
  picture: {
    width: PREVIEW_WIDTH,
    height: 76,
    borderWidth: 2,
    borderColor: 'white',
    borderRadius: 8,
  },
})
