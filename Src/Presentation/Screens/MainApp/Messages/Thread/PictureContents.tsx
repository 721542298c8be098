import { createContext, use, useState } from 'react'
import { Pressable, StyleSheet } from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { Picture } from '@/Platform/photos/Picture'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { PictureFailed } from '@/Presentation/Components/Pictures/PictureFailed'
import { useFailedUrl } from '@/Presentation/Components/Pictures/useFailedUrl'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useTranslation } from '@/Presentation/Translations/translator'
import { pictureFrame, type Size, UNKNOWN } from './pictureFrame'

interface PictureContentProps {
  url: string
  onOpen(address: string): void
  onHold(): void
}

// Sizes of photos that were shown before: they get their space at once, so that nothing jumps.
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

/**
 * Whether the sender is a stranger, such as one whose request is pending. Their pictures do not
 * load by themselves: any server may host them, and would learn when and from where they are
 * viewed.
 */
export const FromStranger = createContext(false)

function Framed(props: PictureContentProps & { label: string }) {
  const isCovered = use(FromStranger)
  const [isWanted, setWanted] = useState(false)
  const { t } = useTranslation()
  if (!isCovered || isWanted) return <Shown {...props} />
  return (
    <Pressable
      role="button"
      aria-label={t('messages.showPicture')}
      onPress={() => setWanted(true)}
      onLongPress={props.onHold}
      style={({ pressed }) => [styles.frame, UNKNOWN, styles.cover, pressed && styles.pressed]}
    >
      <Icon name="image-outline" size={28} color="#64748B" />
      <CommonTypography variant="small" textStyle={styles.coverText}>
        {t('messages.showPicture')}
      </CommonTypography>
    </Pressable>
  )
}

function Shown({ url, onOpen, onHold, label }: PictureContentProps & { label: string }) {
  const { t } = useTranslation()
  const address = resolveImageUrl(url)
  const [measured, setMeasured] = useState({ address, size: sizes.get(address) })
  const size = measured.address === address ? measured.size : sizes.get(address)
  const [failedAddress, setFailedAddress] = useFailedUrl()
  const hasFailed = failedAddress === address
  return (
    <Pressable
      role="button"
      aria-label={hasFailed ? t('messages.photoFailed') : label}
      onPress={() => (hasFailed ? setFailedAddress(undefined) : onOpen(address))}
      onLongPress={onHold}
      delayLongPress={350}
      style={({ pressed }) => [
        styles.frame,
        size ? pictureFrame(size) : UNKNOWN,
        pressed && styles.pressed,
      ]}
    >
      {hasFailed ? (
        <PictureFailed />
      ) : (
        <Picture
          source={address}
          fit="contain"
          onLoad={(own) => {
            remember(address, own)
            setMeasured({ address, size: own })
          }}
          onError={() => setFailedAddress(address)}
          style={styles.picture}
        />
      )}
    </Pressable>
  )
}

const styles = StyleSheet.create({
  frame: { overflow: 'hidden', borderRadius: 15, backgroundColor: 'rgba(15, 23, 42, 0.06)' },
  cover: { alignItems: 'center', justifyContent: 'center', gap: 6, backgroundColor: '#E2E8F0' },
  coverText: { color: '#334155' },
  picture: { flex: 1 },
  pressed: { opacity: 0.92 },
})
