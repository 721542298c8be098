import { use, useState } from 'react'
import { type LayoutChangeEvent, StyleSheet } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { clamp } from './cropFrame'
import { ListGesture } from './listGesture'
import type { ZoomableProps } from './Zoomable.types'

const DOUBLE_TAP_ZOOM = 2.5

export function Zoomable({ min = 1, max = 5, onZoomed, children }: ZoomableProps) {
  const [isZoomed, setIsZoomed] = useState(false)
  const reportZoom = (next: boolean) => {
    setIsZoomed(next)
    if (next !== isZoomed) onZoomed?.(next)
  }
  const size = useSharedValue({ width: 0, height: 0 })
  const scale = useSharedValue(1)
  const x = useSharedValue(0)
  const y = useSharedValue(0)
  const start = useSharedValue({ scale: 1, x: 0, y: 0, focalX: 0, focalY: 0 })

  const snapBack = () => {
    'worklet'
    const targetScale = clamp(scale.value, min, max)
    const maxX = (size.value.width * Math.max(0, targetScale - 1)) / 2
    const maxY = (size.value.height * Math.max(0, targetScale - 1)) / 2
    scale.value = withTiming(targetScale)
    x.value = withTiming(clamp(x.value, -maxX, maxX))
    y.value = withTiming(clamp(y.value, -maxY, maxY))
    scheduleOnRN(reportZoom, targetScale > 1.01)
  }

  const pinch = Gesture.Pinch()
    .onStart(({ focalX, focalY }) => {
      start.value = { scale: scale.value, x: x.value, y: y.value, focalX, focalY }
    })
    .onUpdate(({ scale: factor }) => {
      const from = start.value
      // The zoom may exceed its limits a little while pinching, so that the user notices them.
      scale.value = clamp(from.scale * factor, min * 0.8, max * 1.2)
      // Keeps the point between the fingers in place.
      const growth = scale.value / from.scale - 1
      x.value = from.x - (from.focalX - size.value.width / 2 - from.x) * growth
      y.value = from.y - (from.focalY - size.value.height / 2 - from.y) * growth
    })
    .onEnd(snapBack)

  const listGesture = use(ListGesture)
  if (listGesture) pinch.simultaneousWithExternalGesture(listGesture)

  const pan = Gesture.Pan()
    // Only when zoomed in: otherwise a drag turns to the next photo, or closes this one.
    .enabled(isZoomed)
    .averageTouches(true)
    .onStart(() => {
      start.value = { ...start.value, x: x.value, y: y.value }
    })
    .onUpdate(({ translationX, translationY }) => {
      x.value = start.value.x + translationX
      y.value = start.value.y + translationY
    })
    .onEnd(snapBack)

  const doubleTap = Gesture.Tap()
    .numberOfTaps(2)
    .onEnd((tap) => {
      const targetScale = scale.value > 1.01 ? 1 : Math.min(DOUBLE_TAP_ZOOM, max)
      scale.value = withTiming(targetScale)
      x.value = withTiming((size.value.width / 2 - tap.x) * (targetScale - 1))
      y.value = withTiming((size.value.height / 2 - tap.y) * (targetScale - 1))
      scheduleOnRN(reportZoom, targetScale > 1)
    })

  const zoomStyle = useAnimatedStyle(() => ({
    transform: [{ translateX: x.value }, { translateY: y.value }, { scale: scale.value }],
  }))
  return (
    <GestureDetector gesture={Gesture.Simultaneous(pinch, pan, doubleTap)}>
      <Animated.View
        collapsable={false}
        style={styles.window}
        onLayout={({ nativeEvent: { layout } }: LayoutChangeEvent) => {
          size.value = { width: layout.width, height: layout.height }
        }}
      >
        <Animated.View style={[styles.content, zoomStyle]}>{children}</Animated.View>
      </Animated.View>
    </GestureDetector>
  )
}

const styles = StyleSheet.create({
  window: { flex: 1, overflow: 'hidden' },
  content: { flex: 1 },
})
