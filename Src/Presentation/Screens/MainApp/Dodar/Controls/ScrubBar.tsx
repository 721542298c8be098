import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { Picture } from '@/Platform/photos/Picture'
import { leftOf, progressAt } from './scrub'

interface ScrubBarProps {
  /** The playback position, from 0 to 1. */
  progress: number
  isOff: boolean
  still?: string
  /** Called when a touch begins and while it drags, and with `undefined` when it ends. */
  onScrub(progress?: number): void
  onDone(progress: number): void
}

const THUMB = 26
const PREVIEW_MS = 48
const PREVIEW_WIDTH = 52

/** A seek bar that follows the finger without re-rendering. Calls to `onScrub` are throttled. */
export function ScrubBar({ progress, isOff, still, onScrub, onDone }: ScrubBarProps) {
  const seekProgress = useSharedValue(progress)
  const seekBarWidth = useSharedValue(0)
  const railExpansion = useSharedValue(0)
  const isHeld = useSharedValue(false)
  const toldAt = useSharedValue(0)

  useEffect(() => {
    if (!isHeld.value) seekProgress.value = progress
  }, [progress, seekProgress, isHeld])

  const drag = Gesture.Pan()
    .enabled(!isOff)
    .activeOffsetX([-4, 4])
    .failOffsetY([-8, 8])
    .onBegin(() => {
      isHeld.value = true
      railExpansion.value = withTiming(1, { duration: 120 })
      scheduleOnRN(onScrub, seekProgress.value)
    })
    .onUpdate(({ x }) => {
      seekProgress.value = progressAt(x, seekBarWidth.value)
      const now = Date.now()
      if (now - toldAt.value < PREVIEW_MS) return
      toldAt.value = now
      scheduleOnRN(onScrub, seekProgress.value)
    })
    .onEnd((_, isDone) => {
      if (isDone) scheduleOnRN(onDone, seekProgress.value)
    })
    // Also called after a touch that did not become a drag.
    .onFinalize(() => {
      isHeld.value = false
      railExpansion.value = withTiming(0, { duration: 160 })
      scheduleOnRN(onScrub, undefined)
    })

  const railStyle = useAnimatedStyle(() => ({ height: 6 + 6 * railExpansion.value }))
  const fillStyle = useAnimatedStyle(() => ({ width: seekProgress.value * seekBarWidth.value }))
  const thumbStyle = useAnimatedStyle(() => ({
    transform: [{ translateX: leftOf(THUMB, seekProgress.value, seekBarWidth.value) }],
  }))
  const previewStyle = useAnimatedStyle(() => ({
    opacity: railExpansion.value,
    transform: [{ translateX: leftOf(PREVIEW_WIDTH, seekProgress.value, seekBarWidth.value) }],
  }))

  return (
    <GestureDetector gesture={drag} touchAction="pan-y">
      <View testID="scrub-bar" style={styles.zone}>
        {still && (
          <Animated.View style={[styles.preview, previewStyle]}>
            <Picture source={still} style={styles.picture} />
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
  line: { justifyContent: 'center', height: THUMB },
  rail: {
    borderRadius: 6,
    overflow: 'hidden',
    backgroundColor: 'rgba(255,255,255,0.3)',
  },
  fill: { height: '100%', backgroundColor: 'white' },
  thumb: {
    position: 'absolute',
    width: THUMB,
    height: THUMB,
    borderRadius: THUMB / 2,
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
