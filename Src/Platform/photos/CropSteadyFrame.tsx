import { useImperativeHandle } from 'react'
import { StyleSheet, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated'
import { usePlatformTheme } from '../look/look'
import {
  type CropFrameProps,
  movePhoto,
  type PhotoPlacement,
  selectedPart,
  sizeToCover,
  sizeToFit,
  zoomAround,
} from './cropFrame'
import { Picture } from './Picture'
import type { Size } from './photoSize'

const MARGIN = 20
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
export function SteadyFrame({ url, photo, space, selection, shape, round }: SteadyFrameProps) {
  const { colours } = usePlatformTheme()
  const frame = sizeToFit(shape, {
    width: space.width - 2 * MARGIN,
    height: space.height - 2 * MARGIN,
  })
  const size = sizeToCover(photo, frame)
  const placement = useSharedValue<PhotoPlacement>({ zoom: 1, x: 0, y: 0 })
  useImperativeHandle(selection, () => () => selectedPart(placement.value, size, frame))

  const zoomBy = (factor: number, x: number, y: number) => {
    'worklet'
    const change = { zoom: factor, x: x - space.width / 2, y: y - space.height / 2 }
    placement.value = zoomAround(placement.value, change, size, frame)
  }
  const drag = Gesture.Pan()
    .averageTouches(true)
    .onChange(({ changeX: x, changeY: y }) => {
      placement.value = movePhoto(placement.value, { x, y }, size, frame)
    })
  const pinch = Gesture.Pinch().onChange(({ scaleChange, focalX, focalY }) =>
    zoomBy(scaleChange, focalX, focalY),
  )
  // Zooms with the mouse wheel in a browser. Phones ignore `onWheel`.
  const wheelProps = {
    onWheel: ({ currentTarget, nativeEvent: { deltaY, clientX, clientY } }: WheelTurn) => {
      const { left, top } = currentTarget.getBoundingClientRect()
      zoomBy(Math.exp(-deltaY / 250), clientX - left, clientY - top)
    },
  }

  const photoStyle = useAnimatedStyle(() => ({
    transform: [
      { translateX: placement.value.x },
      { translateY: placement.value.y },
      { scale: placement.value.zoom / SHARPNESS },
    ],
  }))
  const centred = ({ width, height }: Size) => ({
    width,
    height,
    left: (space.width - width) / 2,
    top: (space.height - height) / 2,
  })
  // A wide, translucent border covers all but the frame: only a border leaves a round hole.
  const shadeWidth = Math.max(space.width, space.height)
  const radius = round ? frame.width / 2 : 0
  return (
    <GestureDetector gesture={Gesture.Simultaneous(drag, pinch)}>
      <View collapsable={false} style={StyleSheet.absoluteFill} {...wheelProps}>
        <Animated.View
          style={[
            styles.overlay,
            centred({ width: size.width * SHARPNESS, height: size.height * SHARPNESS }),
            photoStyle,
          ]}
        >
          <Picture source={url} style={StyleSheet.absoluteFill} />
        </Animated.View>
        <View
          style={[
            styles.overlay,
            styles.shade,
            centred({ width: frame.width + 2 * shadeWidth, height: frame.height + 2 * shadeWidth }),
            {
              borderWidth: shadeWidth,
              borderColor: colours.background,
              borderRadius: round ? shadeWidth + radius : 0,
            },
          ]}
        />
        <View
          testID="crop-frame"
          style={[styles.overlay, styles.frame, centred(frame), { borderRadius: radius }]}
        />
      </View>
    </GestureDetector>
  )
}

const styles = StyleSheet.create({
  overlay: { position: 'absolute', pointerEvents: 'none' },
  shade: { opacity: 0.75 },
  frame: { borderWidth: 2, borderColor: '#FFFFFF', boxShadow: '0 0 0 1px rgba(0, 0, 0, 0.15)' },
})
