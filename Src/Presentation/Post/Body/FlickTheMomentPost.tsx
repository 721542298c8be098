import { useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { FlickData } from '@/Services/Posts/reading/records'
import { PhotoTile } from './PhotoTile'

export const FLICK_HEIGHT = 420

/** A Flick: one photo large, the other small in its corner. A press on the small one swaps them. */
export function FlickTheMomentPost({
  data: { backImage, frontImage } = {},
}: {
  data?: Partial<FlickData>
}) {
  const palette = useDravikTheme()
  const { RWidth } = useResponsiveSize()
  const { t } = useTranslation()
  const [swapped, setSwapped] = useState(false)
  const insetSize = RWidth / 4
  const background = { backgroundColor: palette.dark ? palette.base_300 : '#e0e0e0' }
  return (
    <View style={styles.box}>
      <PhotoTile
        url={(swapped ? frontImage : backImage) ?? ''}
        number={swapped ? 2 : 1}
        style={styles.fill}
      />
      <Pressable
        role="button"
        aria-label={t('postCard.swapPhotos')}
        onPress={() => setSwapped(!swapped)}
        style={[styles.inset, background, { width: insetSize, height: insetSize }]}
      >
        <Picture source={(swapped ? backImage : frontImage) ?? null} style={styles.fill} />
      </Pressable>
    </View>
  )
}

const styles = StyleSheet.create({
  box: { height: FLICK_HEIGHT },
  fill: { ...StyleSheet.absoluteFill },
  inset: {
    position: 'absolute',
    top: 8,
    right: 8,
    margin: 5,
    borderWidth: 1,
    borderColor: 'black',
    borderRadius: 8,
    overflow: 'hidden',
  },
})
