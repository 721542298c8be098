import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'

const MAX_PHOTOS = 5

interface PhotoStripProps {
  photos: readonly string[]
  onAll(): void
  /** By default a photo opens the list of all photos. */
  onPhoto?(url: string): void
}

/** A few photos of a profile, with a link to all of them. */
export function PhotoStrip({ photos, onAll, onPhoto = onAll }: PhotoStripProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  if (!photos.length) return null
  return (
    <View style={styles.all}>
      <View style={styles.head}>
        <CommonTypography variant="semiRegular" fontFamily="Bold" style={styles.grow}>
          {t('profile.photos', { count: formatDigits(photos.length, language) })}
        </CommonTypography>
        <Pressable role="button" hitSlop={12} onPress={onAll}>
          <CommonTypography variant="semiRegular" fontFamily="Medium" color="primaryText">
            {t('profile.allPhotos')}
          </CommonTypography>
        </Pressable>
      </View>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        style={styles.band}
        contentContainerStyle={styles.strip}
      >
        {photos.slice(0, MAX_PHOTOS).map((url, index) => (
          <Pressable
            key={url}
            role="button"
            accessibilityLabel={t('profile.photo', { number: formatDigits(index + 1, language) })}
            onPress={() => onPhoto(url)}
          >
            <Picture source={url} style={[styles.photo, { backgroundColor: palette.base_400 }]} />
          </Pressable>
        ))}
      </ScrollView>
    </View>
  )
}

const styles = StyleSheet.create({
  all: { marginTop: 16, gap: 8 },
  head: { flexDirection: 'row', alignItems: 'center' },
  grow: { flex: 1 },
  band: { flexGrow: 0, marginHorizontal: -16 },
  strip: { gap: 8, paddingHorizontal: 16 },
  photo: { width: 72, height: 72, borderRadius: 12 },
})
