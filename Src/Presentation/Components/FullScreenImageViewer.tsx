/*
 * Shows one picture over the whole screen, with a spinner until it has loaded or failed. The outer
 * component checks that there is a URL and opens the full screen; the inner one draws the picture,
 * the close button and the caption, and holds the loading state. The close button and the back
 * action both call the caller's `onClose`. Nothing here hides the viewer by itself, so the caller
 * has to set `visible` to false.
 */
import { useState } from 'react'
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { FullScreen } from '@/Platform/FullScreen'
import { Picture } from '@/Platform/Picture'
import { StatusBar } from '@/Platform/StatusBar'
import { Zoomable } from '@/Platform/Zoomable'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useTranslation } from '@/Presentation/Translations/translator'
import { CommonTypography } from './CommonTypography'
import { Icon } from './Icon'

export interface FullScreenImageViewerProps {
  visible: boolean
  imageUrl?: string | null
  caption?: string | null
  onClose(): void
}

/** One picture on black, to look at closely. */
export function FullScreenImageViewer({
  visible,
  imageUrl,
  caption,
  onClose,
}: FullScreenImageViewerProps) {
  // A null, absent or empty URL shows nothing, even while `visible` is true.
  if (!imageUrl) return null
  // The key mounts a new `Viewer` for another URL, so that its spinner starts again. Without it,
  // `loading` would stay false from the picture before.
  return (
    <FullScreen visible={visible} onBack={onClose} transparent>
      <Viewer key={imageUrl} imageUrl={imageUrl} caption={caption} onClose={onClose} />
    </FullScreen>
  )
}

function Viewer({
  imageUrl,
  caption,
  onClose,
}: Pick<FullScreenImageViewerProps, 'caption' | 'onClose'> & { imageUrl: string }) {
  // The insets keep the controls clear of the system bars: with a top inset of 44 the close button
  // is at 64.
  const { top, bottom } = useSafeAreaInsets()
  const { RWidth, RHeight } = useResponsiveSize()
  const { t } = useTranslation('homeScreen')
  const [loading, setLoading] = useState(true)
  // Serves for success and failure alike, or the spinner would turn for ever on a picture that
  // can't load.
  const loaded = () => setLoading(false)
  return (
    <View style={styles.screen}>
      <StatusBar icons="light" />
      {loading && <ActivityIndicator color="white" size="large" style={StyleSheet.absoluteFill} />}
      <Zoomable>
        <Picture
          source={imageUrl}
          fit="contain"
          alt={caption ?? ''}
          onLoad={loaded}
          onError={loaded}
          style={{ width: RWidth, height: RHeight }}
        />
      </Zoomable>
      <Pressable
        role="button"
        aria-label={t('shared.close')}
        onPress={onClose}
        style={[styles.close, { top: top + 20 }]}
      >
        <Icon name="close" size={30} color="white" />
      </Pressable>
      {!!caption && (
        <View style={[styles.caption, { bottom: bottom + 40 }]}>
          <CommonTypography variant="semiRegular" style={styles.captionText}>
            {caption}
          </CommonTypography>
        </View>
      )}
    </View>
  )
}

/**
 * The caption lies over the picture, so `pointerEvents: 'none'` lets touches through to the
 * zoomable picture below it.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: 'black' },
  close: {
    position: 'absolute',
    right: 20,
    padding: 10,
    borderRadius: 25,
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
  },
  caption: {
    position: 'absolute',
    left: 20,
    right: 20,
    padding: 12,
    borderRadius: 8,
    backgroundColor: 'rgba(0, 0, 0, 0.6)',
    pointerEvents: 'none',
  },
  captionText: { color: 'white', textAlign: 'center' },
})
