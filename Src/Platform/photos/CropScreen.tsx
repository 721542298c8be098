import { useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { usePlatformTheme } from '../look/look'
import { FreeFrame } from './CropFreeFrame'
import { SteadyFrame } from './CropSteadyFrame'
import type { Box } from './cropFrame'
import type { CropOptions } from './cropper.types'
import { cutPhoto } from './cutPhoto'
import type { PickedMedia } from './mediaPicker.types'
import type { Size } from './photoSize'
import { ToolScreen } from './ToolScreen'

interface CropScreenProps {
  address: string
  photo: Size
  options: CropOptions
  onAnswer(photo: Promise<PickedMedia> | null): void
}

/**
 * Replaces the crop screens of phones, which hide their buttons under the status bar or offer only
 * one kind of frame.
 */
export function CropScreen({ address, photo, options, onAnswer }: CropScreenProps) {
  const { title, width, height, round = false } = options
  const { words } = usePlatformTheme()
  const [room, setRoom] = useState<Size>()
  const [cutting, setCutting] = useState(false)
  const part = useRef<(() => Box) | null>(null)
  const size = width && height ? { width, height } : undefined

  const finish = () => {
    if (!part.current) return
    setCutting(true)
    onAnswer(cutPhoto(address, part.current(), size))
  }
  const frame = { address, photo, part }
  return (
    <ToolScreen
      testID="CropScreen"
      title={title || words.crop}
      busy={cutting}
      onCancel={() => onAnswer(null)}
      onDone={finish}
    >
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
    </ToolScreen>
  )
}

/** A React key that resets the frame when its space changes, as in a rotated browser window. */
function key({ width, height }: Size): string {
  return `${width}x${height}`
}

const styles = StyleSheet.create({ room: { flex: 1, overflow: 'hidden' } })
