import { type Ref, useImperativeHandle } from 'react'
import { Pressable, StyleSheet, Text, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { usePlatformTheme } from '../look/look'
import { Picture } from './Picture'
import type { Size } from './photoSize'
import { pulled, resized, type StickerPlace, shifted } from './stickerPlace'

interface StickerProps {
  address: string
  /** The size in which the photo is shown. Stickers are placed relative to its centre. */
  photo: Size
  chosen: boolean
  onChoose(): void
  onRemove(): void
  ref: Ref<() => StickerPlace>
}

// Layout size of each sticker, which is then scaled. Phones load a picture in its layout size, so a
// small one would be blurred when enlarged.
const LAID_OUT = 320
const BUTTON = 32

/** A sticker on the photo. One finger moves it; two fingers or its corner rotate and resize it. */
export function Sticker({ address, photo, chosen, onChoose, onRemove, ref }: StickerProps) {
  const { colours, words } = usePlatformTheme()
  const most = Math.max(photo.width, photo.height)
  const place = useSharedValue<StickerPlace>({
    x: 0,
    y: 0,
    side: Math.min(photo.width, photo.height) * 0.4,
    angle: 0,
  })
  const corner = useSharedValue({ x: 0, y: 0 })
  useImperativeHandle(ref, () => () => place.value)

  const drag = Gesture.Pan()
    .averageTouches(true)
    .onBegin(() => scheduleOnRN(onChoose))
    .onChange(({ changeX, changeY }) => {
      place.value = shifted(place.value, changeX, changeY, photo)
    })
  const pinch = Gesture.Pinch().onChange(({ scaleChange }) => {
    place.value = resized(place.value, scaleChange, most)
  })
  const turn = Gesture.Rotation().onChange(({ rotationChange }) => {
    place.value = { ...place.value, angle: place.value.angle + rotationChange }
  })
  const pull = Gesture.Pan()
    .onBegin(() => {
      const { x, y, side, angle } = place.value
      const way = angle + Math.PI / 4
      const far = side * Math.SQRT1_2
      corner.value = { x: x + far * Math.cos(way), y: y + far * Math.sin(way) }
    })
    .onChange(({ changeX, changeY }) => {
      const to = { x: corner.value.x + changeX, y: corner.value.y + changeY }
      place.value = pulled(place.value, corner.value, to, most)
      corner.value = to
    })

  const box = useAnimatedStyle(() => ({
    transform: [
      { translateX: place.value.x },
      { translateY: place.value.y },
      { rotate: `${place.value.angle}rad` },
      { scale: place.value.side / LAID_OUT },
    ],
  }))
  // The buttons keep their size while the sticker grows.
  const button = useAnimatedStyle(() => ({
    transform: [{ scale: LAID_OUT / place.value.side }],
  }))
  const centred = {
    left: (photo.width - LAID_OUT) / 2,
    top: (photo.height - LAID_OUT) / 2,
  }
  return (
    <Animated.View style={[styles.box, centred, box]}>
      <GestureDetector gesture={Gesture.Simultaneous(drag, pinch, turn)}>
        <View collapsable={false} testID="sticker" style={StyleSheet.absoluteFill}>
          <Picture source={address} fit="contain" style={StyleSheet.absoluteFill} />
        </View>
      </GestureDetector>
      {chosen && (
        <>
          <Animated.View style={[styles.button, styles.remove, button]}>
            <Pressable
              role="button"
              aria-label={words.remove}
              onPress={onRemove}
              style={[styles.mark, { backgroundColor: colours.danger }]}
            >
              <Text style={styles.sign}>×</Text>
            </Pressable>
          </Animated.View>
          <GestureDetector gesture={pull}>
            <Animated.View
              collapsable={false}
              testID="sticker-corner"
              style={[styles.button, styles.corner, button]}
            >
              <View style={[styles.mark, { backgroundColor: colours.accent }]}>
                <Text style={styles.sign}>⤡</Text>
              </View>
            </Animated.View>
          </GestureDetector>
        </>
      )}
    </Animated.View>
  )
}

const styles = StyleSheet.create({
  box: { position: 'absolute', width: LAID_OUT, height: LAID_OUT },
  button: { position: 'absolute', width: BUTTON, height: BUTTON },
  remove: { left: -BUTTON / 2, top: -BUTTON / 2 },
  corner: { right: -BUTTON / 2, bottom: -BUTTON / 2 },
  mark: { flex: 1, borderRadius: BUTTON / 2, alignItems: 'center', justifyContent: 'center' },
  sign: { color: '#FFFFFF', fontSize: 18, lineHeight: 22 },
})
