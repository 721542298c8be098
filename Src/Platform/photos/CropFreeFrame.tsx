import { useImperativeHandle } from 'react'
import { StyleSheet, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated'
import { usePlatformTheme } from '../look/look'
import { type Box, type CropFrameProps, dragged, fitted, type Grip, gripAt } from './cropFrame'
import { Picture } from './Picture'

const EDGE = 20

/** Crops to any shape: the photo stays in place, and the user moves and resizes the frame. */
export function FreeFrame({ address, photo, room, part }: CropFrameProps) {
  const { colours } = usePlatformTheme()
  const size = fitted(photo, { width: room.width - 2 * EDGE, height: room.height - 2 * EDGE })
  const left = (room.width - size.width) / 2
  const top = (room.height - size.height) / 2
  const frame = useSharedValue<Box>({ x: 0, y: 0, ...size })
  const held = useSharedValue<{ frame: Box; grip: Grip }>({
    frame: frame.value,
    grip: { x: 0, y: 0 },
  })
  useImperativeHandle(part, () => () => ({
    x: frame.value.x / size.width,
    y: frame.value.y / size.height,
    width: frame.value.width / size.width,
    height: frame.value.height / size.height,
  }))

  const drag = Gesture.Pan()
    .minDistance(0)
    .onBegin(({ x, y }) => {
      held.value = { frame: frame.value, grip: gripAt(frame.value, x - left, y - top) }
    })
    .onUpdate(({ translationX, translationY }) => {
      const { frame: from, grip } = held.value
      frame.value = dragged(from, grip, translationX, translationY, size)
    })

  const frameStyle = useAnimatedStyle(() => ({
    left: left + frame.value.x,
    top: top + frame.value.y,
    width: frame.value.width,
    height: frame.value.height,
  }))
  const veil = Math.max(room.width, room.height)
  return (
    <GestureDetector gesture={drag}>
      <View collapsable={false} style={StyleSheet.absoluteFill}>
        <Picture source={address} style={[styles.piece, { left, top, ...size }]} />
        <Animated.View style={[styles.piece, frameStyle]}>
          <View
            style={[
              styles.veil,
              { inset: -veil, borderWidth: veil, borderColor: colours.background },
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
  piece: { position: 'absolute', pointerEvents: 'none' },
  veil: { position: 'absolute', opacity: 0.75 },
  frame: {
    position: 'absolute',
    inset: 0,
    borderWidth: 1.5,
    borderColor: '#FFFFFF',
    boxShadow: '0 0 0 1px rgba(0, 0, 0, 0.15)',
  },
  corner: { position: 'absolute', width: 24, height: 24 },
})
