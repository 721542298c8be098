import { useState } from 'react'
import { Pressable, StyleSheet } from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { Picture } from '@/Platform/photos/Picture'
import { useTranslation } from '@/Presentation/Translations/translator'
import { pictureFrame, type Size, UNKNOWN } from './pictureFrame'

interface PictureContentProps {
  url: string
  onOpen(address: string): void
  onHold(): void
}

// A photo that was seen once takes its room from the start, so that nothing jumps.
const sizes = new Map<string, Size>()
const MOST_SIZES = 500

function remember(address: string, size: Size) {
  if (sizes.size >= MOST_SIZES) sizes.clear()
  sizes.set(address, size)
}

export function MessageImageBubble(props: PictureContentProps) {
  const { t } = useTranslation()
  return <Framed {...props} label={t('messages.openPhoto')} />
}

export function GifContent(props: PictureContentProps) {
  const { t } = useTranslation()
  return <Framed {...props} label={t('messages.gif')} />
}

function Framed({ url, onOpen, onHold, label }: PictureContentProps & { label: string }) {
  const address = resolveImageUrl(url)
  const [measured, setMeasured] = useState({ address, size: sizes.get(address) })
  const size = measured.address === address ? measured.size : sizes.get(address)
  return (
    <Pressable
      role="button"
      aria-label={label}
      onPress={() => onOpen(address)}
      onLongPress={onHold}
      delayLongPress={350}
      style={({ pressed }) => [
        styles.frame,
        size ? pictureFrame(size) : UNKNOWN,
        pressed && styles.pressed,
      ]}
    >
      <Picture
        source={address}
        fit="contain"
        onLoad={(own) => {
          remember(address, own)
          setMeasured({ address, size: own })
        }}
        style={styles.picture}
      />
    </Pressable>
  )
}

const styles = StyleSheet.create({
  frame: { overflow: 'hidden', borderRadius: 15, backgroundColor: 'rgba(15, 23, 42, 0.06)' },
  picture: { flex: 1 },
  pressed: { opacity: 0.92 },
})
