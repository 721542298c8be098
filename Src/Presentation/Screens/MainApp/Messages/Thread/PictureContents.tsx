import { createContext, use, useState } from 'react'
import { Pressable, StyleSheet } from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { Picture } from '@/Platform/photos/Picture'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { PictureFailed } from '@/Presentation/Components/Pictures/PictureFailed'
import { useFailedUrl } from '@/Presentation/Components/Pictures/useFailedUrl'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useTranslation } from '@/Presentation/Translations/translator'
import { DEFAULT_FRAME, pictureFrame, type Size } from './pictureFrame'

interface PictureContentProps {
  url: string
  onOpen(url: string): void
  onHold(): void
}

// Sizes of photos that were shown before: they get their space at once, so that nothing jumps.
const sizeByUrl = new Map<string, Size>()
const MAX_SIZES = 500

function rememberSize(url: string, size: Size) {
  if (sizeByUrl.size >= MAX_SIZES) sizeByUrl.clear()
  sizeByUrl.set(url, size)
}

export function MessageImageBubble(props: PictureContentProps) {
  const { t } = useTranslation()
  return <ChatPicture {...props} label={t('messages.openPhoto')} />
}

export function GifContent(props: PictureContentProps) {
  const { t } = useTranslation()
  return <ChatPicture {...props} label={t('messages.gif')} />
}

/**
 * Whether the sender is a stranger, such as one whose request is pending. Their pictures do not
 * load by themselves: any server may host them, and would learn when and from where they are
 * viewed.
 */
export const FromStranger = createContext(false)

function ChatPicture(props: PictureContentProps & { label: string }) {
  const isFromStranger = use(FromStranger)
  const [isRevealed, setRevealed] = useState(false)
  const { t } = useTranslation()
  if (!isFromStranger || isRevealed) return <LoadedPicture {...props} />
  return (
    <Pressable
      role="button"
      aria-label={t('messages.showPicture')}
      onPress={() => setRevealed(true)}
      onLongPress={props.onHold}
      style={({ pressed }) => [
        styles.frame,
        DEFAULT_FRAME,
        styles.cover,
        pressed && styles.pressed,
      ]}
    >
      <Icon name="image-outline" size={28} color="#64748B" />
      <CommonTypography variant="small" textStyle={styles.coverText}>
        {t('messages.showPicture')}
      </CommonTypography>
    </Pressable>
  )
}

function LoadedPicture({ url, onOpen, onHold, label }: PictureContentProps & { label: string }) {
  const { t } = useTranslation()
  const fullUrl = resolveImageUrl(url)
  const [measured, setMeasured] = useState({ url: fullUrl, size: sizeByUrl.get(fullUrl) })
  const size = measured.url === fullUrl ? measured.size : sizeByUrl.get(fullUrl)
  const [failedUrl, setFailedUrl] = useFailedUrl()
  const hasFailed = failedUrl === fullUrl
  return (
    <Pressable
      role="button"
      aria-label={hasFailed ? t('messages.photoFailed') : label}
      onPress={() => (hasFailed ? setFailedUrl(undefined) : onOpen(fullUrl))}
      onLongPress={onHold}
      delayLongPress={350}
      style={({ pressed }) => [
        styles.frame,
        size ? pictureFrame(size) : DEFAULT_FRAME,
        pressed && styles.pressed,
      ]}
    >
      {hasFailed ? (
        <PictureFailed />
      ) : (
        <Picture
          source={fullUrl}
          fit="contain"
          onLoad={(loadedSize) => {
            rememberSize(fullUrl, loadedSize)
            setMeasured({ url: fullUrl, size: loadedSize })
          }}
          onError={() => setFailedUrl(fullUrl)}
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
