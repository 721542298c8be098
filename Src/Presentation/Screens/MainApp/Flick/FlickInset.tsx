import { Dimensions, Pressable, StyleSheet } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { useTranslation } from '@/Presentation/Translations/translator'

/** Position and size of the smaller photo: in the top right corner, in portrait format. */
export function insetStyle(top: number) {
  const width = Math.min(0.28 * Dimensions.get('window').width, 120)
  return [styles.inset, { top, width, height: width * 1.35 }]
}

interface FlickInsetProps {
  source: string
  top: number
  onPress(): void
}

/** The smaller photo of a Flick; a press makes it the large one. */
export function FlickInset({ source, top, onPress }: FlickInsetProps) {
  const { t } = useTranslation()
  return (
    <Pressable
      role="button"
      aria-label={t('postCard.swapPhotos')}
      onPress={onPress}
      style={insetStyle(top)}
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
