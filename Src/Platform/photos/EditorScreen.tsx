import { useRef, useState } from 'react'
import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { usePlatformTheme } from '../look/look'
import { sizeToFit } from './cropFrame'
import { cropPhoto } from './cropper'
import { drawStickers } from './drawStickers'
import { Picture } from './Picture'
import type { Size } from './photoSize'
import { pictureSize } from './pictures'
import { Sticker } from './Sticker'
import type { StickerPlacement } from './stickerPlace'
import { ToolButton, ToolScreen } from './ToolScreen'

interface EditorScreenProps {
  url: string
  size: Size
  stickers: string[]
  onAnswer(photo: Promise<string> | string | null): void
}

interface AddedSticker {
  key: number
  url: string
}

export function EditorScreen({ url, size, stickers, onAnswer }: EditorScreenProps) {
  const { words } = usePlatformTheme()
  const [photo, setPhoto] = useState({ url, size })
  const [addedStickers, setAddedStickers] = useState<AddedSticker[]>([])
  const [selectedKey, setSelectedKey] = useState<number>()
  const [availableSize, setAvailableSize] = useState<Size>()
  const [isSaving, setSaving] = useState(false)
  const placementReaders = useRef(new Map<number, () => StickerPlacement>())
  const lastKey = useRef(0)
  const shownSize = availableSize && sizeToFit(photo.size, availableSize)

  const mergeStickers = async () => {
    if (!shownSize || addedStickers.length === 0) return photo.url
    const placedStickers = addedStickers.flatMap(({ key, url: stickerUrl }) => {
      const placement = placementReaders.current.get(key)?.()
      return placement ? [{ url: stickerUrl, placement }] : []
    })
    return drawStickers(photo.url, placedStickers, shownSize)
  }
  const addSticker = (stickerUrl: string) => {
    lastKey.current += 1
    setAddedStickers([...addedStickers, { key: lastKey.current, url: stickerUrl }])
    setSelectedKey(lastKey.current)
  }
  const crop = async () => {
    if (isSaving) return
    setSaving(true)
    try {
      // Merge the stickers into the photo first, so that they are cropped with it.
      const cropped = await cropPhoto(await mergeStickers(), {})
      const newSize = cropped && (await pictureSize(cropped.address))
      if (cropped && newSize) {
        setPhoto({ url: cropped.address, size: newSize })
        setAddedStickers([])
      }
    } catch (error) {
      onAnswer(Promise.reject(error))
    } finally {
      setSaving(false)
    }
  }
  return (
    <ToolScreen
      testID="EditorScreen"
      title={words.editPhoto}
      busy={isSaving}
      onCancel={() => onAnswer(null)}
      onDone={() => {
        setSaving(true)
        onAnswer(mergeStickers())
      }}
      middle={<ToolButton text={words.crop} onPress={() => void crop()} />}
    >
      <View
        style={styles.container}
        onLayout={({ nativeEvent: { layout } }) =>
          setAvailableSize({ width: layout.width, height: layout.height })
        }
      >
        {shownSize && (
          <View style={shownSize}>
            <Pressable
              aria-label={words.editPhoto}
              onPress={() => setSelectedKey(undefined)}
              style={StyleSheet.absoluteFill}
            >
              <Picture source={photo.url} style={StyleSheet.absoluteFill} />
            </Pressable>
            {addedStickers.map(({ key, url: stickerUrl }) => (
              <Sticker
                key={key}
                ref={(read) => {
                  if (read) placementReaders.current.set(key, read)
                  else placementReaders.current.delete(key)
                }}
                url={stickerUrl}
                photoSize={shownSize}
                isSelected={key === selectedKey}
                onSelect={() => setSelectedKey(key)}
                onRemove={() =>
                  setAddedStickers(addedStickers.filter((other) => other.key !== key))
                }
              />
            ))}
          </View>
        )}
      </View>
      {stickers.length > 0 && (
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          style={styles.tray}
          contentContainerStyle={styles.stickers}
        >
          {stickers.map((stickerUrl, index) => (
            <Pressable
              key={stickerUrl}
              role="button"
              aria-label={`${words.stickers} ${index + 1}`}
              onPress={() => addSticker(stickerUrl)}
            >
              <Picture source={stickerUrl} fit="contain" style={styles.sticker} />
            </Pressable>
          ))}
        </ScrollView>
      )}
    </ToolScreen>
  )
}

const styles = StyleSheet.create({
  container: { flex: 1, overflow: 'hidden', alignItems: 'center', justifyContent: 'center' },
  tray: { flexGrow: 0 },
  stickers: { gap: 12, paddingHorizontal: 16, paddingVertical: 8 },
  sticker: { width: 56, height: 56 },
})
