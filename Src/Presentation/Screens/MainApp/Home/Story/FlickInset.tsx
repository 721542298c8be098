import { Pressable, StyleSheet } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useTranslation } from '@/Presentation/Translations/translator'

interface FlickInsetProps {
  source: string
  top: number
  onPress(): void
}

/** The smaller photo of a Flick; a press makes it the large one. */
export function FlickInset({ source, top, onPress }: FlickInsetProps) {
  const { t } = useTranslation()
  const { RWidth } = useResponsiveSize()
  const width = Math.min(0.28 * RWidth, 120)
  return (
    <Pressable
      role="button"
      aria-label={t('postCard.swapPhotos')}
      onPress={onPress}
      style={[styles.inset, { top, width, height: width * 1.35 }]}
    >
      <Picture source={source} style={styles.photo} />
    </Pressable>
  )
}

const styles = StyleSheet.create({
  inset: {
    position: 'absolute',
    right: 16,
    borderWidth: 3,
    borderColor: 'white',
    borderRadius: 14,
    overflow: 'hidden',
    backgroundColor: '#27292f',
  },
  photo: { flex: 1 },
})
