import { type Ref, useImperativeHandle } from 'react'
import { Pressable, StyleSheet, Text, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { usePlatformTheme } from '../look/look'
import { Picture } from './Picture'
import type { Size } from './photoSize'
import { dragCorner, moveSticker, resizeSticker, type StickerPlacement } from './stickerPlace'

interface StickerProps {
  url: string
  /** The size in which the photo is shown. Stickers are placed relative to its centre. */
  photoSize: Size
  isSelected: boolean
  onSelect(): void
  onRemove(): void
  ref: Ref<() => StickerPlacement>
}

// Layout size of each sticker, which is then scaled. Phones load a picture in its layout size, so a
// small one would be blurred when enlarged.
const LAYOUT_SIZE = 320
const BUTTON_SIZE = 32

/** A sticker on the photo. One finger moves it; two fingers or its corner rotate and resize it. */
export function Sticker({ url, photoSize, isSelected, onSelect, onRemove, ref }: StickerProps) {
  const { colours, words } = usePlatformTheme()
  const maxSide = Math.max(photoSize.width, photoSize.height)
  const placement = useSharedValue<StickerPlacement>({
    x: 0,
    y: 0,
    side: Math.min(photoSize.width, photoSize.height) * 0.4,
    angle: 0,
  })
  const corner = useSharedValue({ x: 0, y: 0 })
  useImperativeHandle(ref, () => () => placement.value)

  const drag = Gesture.Pan()
    .averageTouches(true)
    .onBegin(() => scheduleOnRN(onSelect))
    .onChange(({ changeX, changeY }) => {
      placement.value = moveSticker(placement.value, changeX, changeY, photoSize)
    })
  const pinch = Gesture.Pinch().onChange(({ scaleChange }) => {
    placement.value = resizeSticker(placement.value, scaleChange, maxSide)
  })
  const rotate = Gesture.Rotation().onChange(({ rotationChange }) => {
    placement.value = { ...placement.value, angle: placement.value.angle + rotationChange }
  })
  const cornerDrag = Gesture.Pan()
    .onBegin(() => {
      const { x, y, side, angle } = placement.value
      const direction = angle + Math.PI / 4
      const distance = side * Math.SQRT1_2
      corner.value = {
        x: x + distance * Math.cos(direction),
        y: y + distance * Math.sin(direction),
      }
    })
    .onChange(({ changeX, changeY }) => {
      const newCorner = { x: corner.value.x + changeX, y: corner.value.y + changeY }
      placement.value = dragCorner(placement.value, corner.value, newCorner, maxSide)
      corner.value = newCorner
    })

  const boxStyle = useAnimatedStyle(() => ({
    transform: [
      { translateX: placement.value.x },
      { translateY: placement.value.y },
      { rotate: `${placement.value.angle}rad` },
      { scale: placement.value.side / LAYOUT_SIZE },
    ],
  }))
  // The buttons keep their size while the sticker grows.
  const buttonStyle = useAnimatedStyle(() => ({
    transform: [{ scale: LAYOUT_SIZE / placement.value.side }],
  }))
  const centred = {
    left: (photoSize.width - LAYOUT_SIZE) / 2,
    top: (photoSize.height - LAYOUT_SIZE) / 2,
  }
  return (
    <Animated.View style={[styles.box, centred, boxStyle]}>
      <GestureDetector gesture={Gesture.Simultaneous(drag, pinch, rotate)}>
        <View collapsable={false} testID="sticker" style={StyleSheet.absoluteFill}>
          <Picture source={url} fit="contain" style={StyleSheet.absoluteFill} />
        </View>
      </GestureDetector>
      {isSelected && (
        <>
          <Animated.View style={[styles.button, styles.remove, buttonStyle]}>
            <Pressable
              role="button"
              aria-label={words.remove}
              onPress={onRemove}
              style={[styles.badge, { backgroundColor: colours.danger }]}
            >
              <Text style={styles.badgeText}>×</Text>
            </Pressable>
          </Animated.View>
          <GestureDetector gesture={cornerDrag}>
            <Animated.View
              collapsable={false}
              testID="sticker-corner"
              style={[styles.button, styles.corner, buttonStyle]}
            >
              <View style={[styles.badge, { backgroundColor: colours.accent }]}>
                <Text style={styles.badgeText}>⤡</Text>
              </View>
            </Animated.View>
          </GestureDetector>
        </>
      )}
    </Animated.View>
  )
}

const styles = StyleSheet.create({
  box: { position: 'absolute', width: LAYOUT_SIZE, height: LAYOUT_SIZE },
  button: { position: 'absolute', width: BUTTON_SIZE, height: BUTTON_SIZE },
  remove: { left: -BUTTON_SIZE / 2, top: -BUTTON_SIZE / 2 },
  corner: { right: -BUTTON_SIZE / 2, bottom: -BUTTON_SIZE / 2 },
  badge: { flex: 1, borderRadius: BUTTON_SIZE / 2, alignItems: 'center', justifyContent: 'center' },
  badgeText: { color: '#FFFFFF', fontSize: 18, lineHeight: 22 },
})
