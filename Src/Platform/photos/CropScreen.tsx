import { type RefObject, useRef, useState } from 'react'
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { usePlatformLook } from '../frame/look'
import { FreeFrame } from './CropFreeFrame'
import { SteadyFrame } from './CropSteadyFrame'
import type { Box } from './cropFrame'
import type { CropOptions } from './cropper.types'
import { cutPhoto } from './cutPhoto'
import { FullScreen } from './FullScreen'
import type { PickedMedia } from './mediaPicker.types'
import type { Size } from './photoSize'

interface CropScreenProps {
  address: string
  photo: Size
  options: CropOptions
  onAnswer(photo: Promise<PickedMedia> | null): void
}

/** What each kind of frame draws into, and tells when the person is done. */
export interface CropFrameProps {
  address: string
  photo: Size
  room: Size
  part: RefObject<(() => Box) | null>
}

/** The systems' own crop screens hide their buttons under the status bar, or know one frame only. */
export function CropScreen({ address, photo, options, onAnswer }: CropScreenProps) {
  const { title, width, height, round = false } = options
  const { colours, fonts, words } = usePlatformLook()
  const insets = useSafeAreaInsets()
  const [room, setRoom] = useState<Size>()
  const [cutting, setCutting] = useState(false)
  const part = useRef<(() => Box) | null>(null)
  const size = width && height ? { width, height } : undefined

  const cancel = () => {
    if (!cutting) onAnswer(null)
  }
  const finish = () => {
    if (!part.current || cutting) return
    setCutting(true)
    onAnswer(cutPhoto(address, part.current(), size))
  }
  const frame = { address, photo, part }
  return (
    <FullScreen visible onBack={cancel} testID="CropScreen">
      <View style={[styles.screen, { paddingTop: insets.top, paddingBottom: insets.bottom }]}>
        <Text
          role="heading"
          numberOfLines={1}
          style={[styles.title, { color: colours.text, fontFamily: fonts.medium }]}
        >
          {title || words.crop}
        </Text>
        <View
          style={styles.room}
          onLayout={({ nativeEvent: { layout } }) =>
            setRoom({ width: layout.width, height: layout.height })
          }
        >
          {room &&
            (size ? (
              <SteadyFrame key={key(room)} {...frame} room={room} shape={size} round={round} />
            ) : (
              <FreeFrame key={key(room)} {...frame} room={room} />
            ))}
        </View>
        <View style={styles.bar}>
          <Pressable role="button" onPress={cancel} style={styles.button}>
            <Text style={[styles.label, { color: colours.text, fontFamily: fonts.medium }]}>
              {words.cancel}
            </Text>
          </Pressable>
          <Pressable
            role="button"
            aria-busy={cutting}
            onPress={finish}
            style={({ pressed }) => [
              styles.button,
              { backgroundColor: colours.accent },
              pressed && styles.pressed,
            ]}
          >
            <Text
              style={[
                styles.label,
                { color: colours.onAccent, fontFamily: fonts.medium },
                cutting && styles.hidden,
              ]}
            >
              {words.done}
            </Text>
            {cutting && (
              <ActivityIndicator color={colours.onAccent} style={StyleSheet.absoluteFill} />
            )}
          </Pressable>
        </View>
      </View>
    </FullScreen>
  )
}

/** A room of another size, as in a turned browser window, starts anew. */
function key({ width, height }: Size): string {
  return `${width}x${height}`
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  title: { fontSize: 17, lineHeight: 24, textAlign: 'center', padding: 16 },
  room: { flex: 1, overflow: 'hidden' },
  bar: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingVertical: 12,
    paddingHorizontal: 16,
  },
  button: {
    minWidth: 96,
    height: 48,
    borderRadius: 24,
    paddingHorizontal: 24,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.8 },
  label: { fontSize: 16, lineHeight: 24 },
  hidden: { opacity: 0 },
})
