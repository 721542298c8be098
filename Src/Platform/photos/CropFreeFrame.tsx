import { useImperativeHandle } from 'react'
import { StyleSheet, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated'
import { usePlatformTheme } from '../look/look'
import {
  type Box,
  type CropFrameProps,
  dragFrame,
  findGrip,
  type Grip,
  sizeToFit,
} from './cropFrame'
import { Picture } from './Picture'

const MARGIN = 20

/** Crops to any shape: the photo stays in place, and the user moves and resizes the frame. */
export function FreeFrame({ url, photo, space, selection }: CropFrameProps) {
  const { colours } = usePlatformTheme()
  const size = sizeToFit(photo, {
    width: space.width - 2 * MARGIN,
    height: space.height - 2 * MARGIN,
  })
  const left = (space.width - size.width) / 2
  const top = (space.height - size.height) / 2
  const frame = useSharedValue<Box>({ x: 0, y: 0, ...size })
  const dragStart = useSharedValue<{ frame: Box; grip: Grip }>({
    frame: frame.value,
    grip: { x: 0, y: 0 },
  })
  useImperativeHandle(selection, () => () => ({
    x: frame.value.x / size.width,
    y: frame.value.y / size.height,
    width: frame.value.width / size.width,
    height: frame.value.height / size.height,
  }))

  const drag = Gesture.Pan()
    .minDistance(0)
    .onBegin(({ x, y }) => {
      dragStart.value = { frame: frame.value, grip: findGrip(frame.value, x - left, y - top) }
    })
    .onUpdate(({ translationX, translationY }) => {
      const { frame: startFrame, grip } = dragStart.value
      frame.value = dragFrame(startFrame, grip, translationX, translationY, size)
    })

  const frameStyle = useAnimatedStyle(() => ({
    left: left + frame.value.x,
    top: top + frame.value.y,
    width: frame.value.width,
    height: frame.value.height,
  }))
  const shadeWidth = Math.max(space.width, space.height)
  return (
    <GestureDetector gesture={drag}>
      <View collapsable={false} style={StyleSheet.absoluteFill}>
        <Picture source={url} style={[styles.overlay, { left, top, ...size }]} />
        <Animated.View style={[styles.overlay, frameStyle]}>
          <View
            style={[
              styles.shade,
              { inset: -shadeWidth, borderWidth: shadeWidth, borderColor: colours.background },
            ]}
          />
          <View style={styles.frame} />
          {corners.map((corner, index) => (
            <View key={index} style={[styles.corner, corner, { borderColor: colours.accent }]} />
          ))}
        </Animated.View>
      </View>
    </GestureDetector>
  )
}

const corners = [
  { left: -3, top: -3, borderLeftWidth: 4, borderTopWidth: 4 },
  { right: -3, top: -3, borderRightWidth: 4, borderTopWidth: 4 },
  { left: -3, bottom: -3, borderLeftWidth: 4, borderBottomWidth: 4 },
  { right: -3, bottom: -3, borderRightWidth: 4, borderBottomWidth: 4 },
]

const styles = StyleSheet.create({
  overlay: { position: 'absolute', pointerEvents: 'none' },
  shade: { position: 'absolute', opacity: 0.75 },
  frame: {
    position: 'absolute',
    inset: 0,
    borderWidth: 1.5,
    borderColor: '#FFFFFF',
    boxShadow: '0 0 0 1px rgba(0, 0, 0, 0.15)',
  },
  corner: { position: 'absolute', width: 24, height: 24 },
})
