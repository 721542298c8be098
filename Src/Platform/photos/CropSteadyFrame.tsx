import { useImperativeHandle } from 'react'
import { StyleSheet, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated'
import { usePlatformTheme } from '../look/look'
import {
  type CropFrameProps,
  filling,
  fitted,
  moved,
  type PhotoPlace,
  partBelow,
  zoomedAt,
} from './cropFrame'
import { Picture } from './Picture'
import type { Size } from './photoSize'

const EDGE = 20
// Renders the photo larger by this factor and scales it down. Phones load a picture in its layout
// size, so otherwise it would be blurred when zoomed in.
const SHARPNESS = 2

interface WheelTurn {
  currentTarget: { getBoundingClientRect(): { left: number; top: number } }
  nativeEvent: { deltaY: number; clientX: number; clientY: number }
}

interface SteadyFrameProps extends CropFrameProps {
  shape: Size
  round: boolean
}

/** Crops to a fixed shape: the frame stays in place, and the user moves and zooms the photo. */
export function SteadyFrame({ address, photo, room, part, shape, round }: SteadyFrameProps) {
  const { colours } = usePlatformTheme()
  const frame = fitted(shape, { width: room.width - 2 * EDGE, height: room.height - 2 * EDGE })
  const size = filling(photo, frame)
  const place = useSharedValue<PhotoPlace>({ zoom: 1, x: 0, y: 0 })
  useImperativeHandle(part, () => () => partBelow(place.value, size, frame))

  const zoom = (by: number, x: number, y: number) => {
    'worklet'
    const at = { zoom: by, x: x - room.width / 2, y: y - room.height / 2 }
    place.value = zoomedAt(place.value, at, size, frame)
  }
  const drag = Gesture.Pan()
    .averageTouches(true)
    .onChange(({ changeX: x, changeY: y }) => {
      place.value = moved(place.value, { x, y }, size, frame)
    })
  const pinch = Gesture.Pinch().onChange(({ scaleChange, focalX, focalY }) =>
    zoom(scaleChange, focalX, focalY),
  )
  // Zooms with the mouse wheel in a browser. Phones ignore `onWheel`.
  const wheel = {
    onWheel: ({ currentTarget, nativeEvent: { deltaY, clientX, clientY } }: WheelTurn) => {
      const { left, top } = currentTarget.getBoundingClientRect()
      zoom(Math.exp(-deltaY / 250), clientX - left, clientY - top)
    },
  }

  const photoStyle = useAnimatedStyle(() => ({
    transform: [
      { translateX: place.value.x },
      { translateY: place.value.y },
      { scale: place.value.zoom / SHARPNESS },
    ],
  }))
  const centred = ({ width, height }: Size) => ({
    width,
    height,
    left: (room.width - width) / 2,
    top: (room.height - height) / 2,
  })
  // A wide, translucent border covers all but the frame: only a border leaves a round hole.
  const veil = Math.max(room.width, room.height)
  const rounded = round ? frame.width / 2 : 0
  return (
    <GestureDetector gesture={Gesture.Simultaneous(drag, pinch)}>
      <View collapsable={false} style={StyleSheet.absoluteFill} {...wheel}>
        <Animated.View
          style={[
            styles.piece,
            centred({ width: size.width * SHARPNESS, height: size.height * SHARPNESS }),
            photoStyle,
          ]}
        >
          <Picture source={address} style={StyleSheet.absoluteFill} />
        </Animated.View>
        <View
          style={[
            styles.piece,
            styles.veil,
            centred({ width: frame.width + 2 * veil, height: frame.height + 2 * veil }),
            {
              borderWidth: veil,
              borderColor: colours.background,
              borderRadius: round ? veil + rounded : 0,
            },
          ]}
        />
        <View
          testID="crop-frame"
          style={[styles.piece, styles.frame, centred(frame), { borderRadius: rounded }]}
        />
      </View>
    </GestureDetector>
  )
}

const styles = StyleSheet.create({
  piece: { position: 'absolute', pointerEvents: 'none' },
  veil: { opacity: 0.75 },
  frame: { borderWidth: 2, borderColor: '#FFFFFF', boxShadow: '0 0 0 1px rgba(0, 0, 0, 0.15)' },
})
