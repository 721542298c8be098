import { useRef, useState } from 'react'
import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { usePlatformTheme } from '../look/look'
import { fitted } from './cropFrame'
import { cropPhoto } from './cropper'
import { drawStickers } from './drawStickers'
import { Picture } from './Picture'
import type { Size } from './photoSize'
import { pictureSize } from './pictures'
import { Sticker } from './Sticker'
import type { StickerPlace } from './stickerPlace'
import { ToolButton, ToolScreen } from './ToolScreen'

interface EditorScreenProps {
  address: string
  size: Size
  stickers: string[]
  onAnswer(photo: Promise<string> | string | null): void
}

interface Added {
  key: number
  address: string
}

export function EditorScreen({ address, size, stickers, onAnswer }: EditorScreenProps) {
  const { words } = usePlatformTheme()
  const [photo, setPhoto] = useState({ address, size })
  const [added, setAdded] = useState<Added[]>([])
  const [chosen, setChosen] = useState<number>()
  const [room, setRoom] = useState<Size>()
  const [saving, setSaving] = useState(false)
  const places = useRef(new Map<number, () => StickerPlace>())
  const count = useRef(0)
  const shown = room && fitted(photo.size, room)

  const flat = async () => {
    if (!shown || added.length === 0) return photo.address
    const placed = added.flatMap(({ key, address: sticker }) => {
      const place = places.current.get(key)?.()
      return place ? [{ address: sticker, place }] : []
    })
    return drawStickers(photo.address, placed, shown)
  }
  const add = (sticker: string) => {
    count.current += 1
    setAdded([...added, { key: count.current, address: sticker }])
    setChosen(count.current)
  }
  const crop = async () => {
    if (saving) return
    setSaving(true)
    try {
      // Merge the stickers into the photo first, so that they are cropped with it.
      const cut = await cropPhoto(await flat(), {})
      const newSize = cut && (await pictureSize(cut.address))
      if (cut && newSize) {
        setPhoto({ address: cut.address, size: newSize })
        setAdded([])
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
      busy={saving}
      onCancel={() => onAnswer(null)}
      onDone={() => {
        setSaving(true)
        onAnswer(flat())
      }}
      middle={<ToolButton text={words.crop} onPress={() => void crop()} />}
    >
      <View
        style={styles.room}
        onLayout={({ nativeEvent: { layout } }) =>
          setRoom({ width: layout.width, height: layout.height })
        }
      >
        {shown && (
          <View style={shown}>
            <Pressable
              aria-label={words.editPhoto}
              onPress={() => setChosen(undefined)}
              style={StyleSheet.absoluteFill}
            >
              <Picture source={photo.address} style={StyleSheet.absoluteFill} />
            </Pressable>
            {added.map(({ key, address: sticker }) => (
              <Sticker
                key={key}
                ref={(place) => {
                  if (place) places.current.set(key, place)
                  else places.current.delete(key)
                }}
                address={sticker}
                photo={shown}
                chosen={key === chosen}
                onChoose={() => setChosen(key)}
                onRemove={() => setAdded(added.filter((other) => other.key !== key))}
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
          {stickers.map((sticker, index) => (
            <Pressable
              key={sticker}
              role="button"
              aria-label={`${words.stickers} ${index + 1}`}
              onPress={() => add(sticker)}
            >
              <Picture source={sticker} fit="contain" style={styles.sticker} />
            </Pressable>
          ))}
        </ScrollView>
      )}
    </ToolScreen>
  )
}

const styles = StyleSheet.create({
  room: { flex: 1, overflow: 'hidden', alignItems: 'center', justifyContent: 'center' },
  tray: { flexGrow: 0 },
  stickers: { gap: 12, paddingHorizontal: 16, paddingVertical: 8 },
  sticker: { width: 56, height: 56 },
})
