import { Pressable, StyleSheet, View, type ViewStyle } from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { Picture } from '@/Platform/photos/Picture'
import { DEMO_PROFILE_BOY, IC_APP_ICON } from '@/Presentation/Assets/images'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

interface PicturesFieldProps {
  /** The URLs of the pictures; absent while none is chosen. */
  cover?: string
  image?: string | null
  isPage?: boolean
  onPickCover(): void
  onPickImage(): void
}

/** Previews the cover and the picture of a profile; pressing one of them chooses another. */
export function PicturesField(props: PicturesFieldProps) {
  const { cover, image, isPage, onPickCover, onPickImage } = props
  const { t } = useTranslation('authOnboardingStack')
  const palette = useDravikTheme()
  return (
    <View style={styles.all}>
      <Pressable
        role="button"
        accessibilityLabel={t('profileSetup.chooseCover')}
        onPress={onPickCover}
        style={({ pressed }) => [
          styles.cover,
          { backgroundColor: palette.primary },
          pressed && styles.pressed,
        ]}
      >
        {cover ? (
          <Picture source={cover} style={StyleSheet.absoluteFill} testID="picked-cover" />
        ) : (
          <CommonTypography fontFamily="Medium" textStyle={styles.coverText}>
            {t('profileSetup.chooseCover')}
          </CommonTypography>
        )}
        <CameraMark style={styles.coverMark} />
      </Pressable>
      <Pressable
        role="button"
        accessibilityLabel={t('profileSetup.chooseImage')}
        onPress={onPickImage}
        style={({ pressed }) => [styles.image, pressed && styles.pressed]}
      >
        <Picture
          source={resolveImageUrl(image) || (isPage ? IC_APP_ICON : DEMO_PROFILE_BOY)}
          testID="picked-image"
          style={[
            styles.picture,
            { borderColor: palette.base_100, backgroundColor: palette.surface4 },
          ]}
        />
        <CameraMark style={styles.imageMark} />
      </Pressable>
    </View>
  )
}

function CameraMark({ style }: { style: ViewStyle }) {
  const palette = useDravikTheme()
  return (
    <View style={[styles.mark, { backgroundColor: palette.base_100 }, style]}>
      <Icon name="camera" size={20} color={palette.primary} />
    </View>
  )
}

const IMAGE_SIZE = 120

const styles = StyleSheet.create({
  all: { marginBottom: 24 },
  pressed: { opacity: 0.85 },
  cover: {
    aspectRatio: 16 / 9,
    borderRadius: 20,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  coverText: { color: 'white', marginBottom: 24 },
  coverMark: { top: 12, right: 12 },
  image: { alignSelf: 'center', width: IMAGE_SIZE, height: IMAGE_SIZE, marginTop: -IMAGE_SIZE / 2 },
  picture: {
    width: IMAGE_SIZE,
    height: IMAGE_SIZE,
    borderRadius: IMAGE_SIZE / 2,
    borderWidth: 4,
    overflow: 'hidden',
  },
  imageMark: { right: 0, bottom: 2 },
  mark: {
    position: 'absolute',
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    boxShadow: '0 2px 6px rgba(0, 0, 0, 0.2)',
  },
})
