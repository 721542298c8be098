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
  url: string
  photo: Size
  options: CropOptions
  onAnswer(photo: Promise<PickedMedia> | null): void
}

/**
 * Replaces the crop screens of phones, which hide their buttons under the status bar or offer only
 * one kind of frame.
 */
export function CropScreen({ url, photo, options, onAnswer }: CropScreenProps) {
  const { title, width, height, round = false } = options
  const { words } = usePlatformTheme()
  const [space, setSpace] = useState<Size>()
  const [isSaving, setSaving] = useState(false)
  const selection = useRef<(() => Box) | null>(null)
  const size = width && height ? { width, height } : undefined

  const finish = () => {
    if (!selection.current) return
    setSaving(true)
    onAnswer(cutPhoto(url, selection.current(), size))
  }
  const frameProps = { url, photo, selection }
  return (
    <ToolScreen
      testID="CropScreen"
      title={title || words.crop}
      busy={isSaving}
      onCancel={() => onAnswer(null)}
      onDone={finish}
    >
      <View
        style={styles.container}
        onLayout={({ nativeEvent: { layout } }) =>
          setSpace({ width: layout.width, height: layout.height })
        }
      >
        {space &&
          (size ? (
            <SteadyFrame
              key={sizeKey(space)}
              {...frameProps}
              space={space}
              shape={size}
              round={round}
            />
          ) : (
            <FreeFrame key={sizeKey(space)} {...frameProps} space={space} />
          ))}
      </View>
    </ToolScreen>
  )
}

/** A React key that resets the frame when its space changes, as in a rotated browser window. */
function sizeKey({ width, height }: Size): string {
  return `${width}x${height}`
}

const styles = StyleSheet.create({ container: { flex: 1, overflow: 'hidden' } })
