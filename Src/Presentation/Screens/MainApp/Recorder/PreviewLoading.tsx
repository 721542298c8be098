import { ActivityIndicator, StyleSheet } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { SpokenText } from '@/Presentation/Components/Texts/SpokenText'
import { useTranslation } from '@/Presentation/Translations/translator'

interface PreviewLoadingProps {
  isFromGallery: boolean
  /** The video is so large that loading takes long. */
  isLarge: boolean
}

export function PreviewLoading({ isFromGallery, isLarge }: PreviewLoadingProps) {
  const { t } = useTranslation()
  return (
    <>
      <ActivityIndicator size="large" color="#FFFFFF" />
      <SpokenText fontFamily="Bold" textStyle={styles.text}>
        {t(isFromGallery ? 'recorder.opening' : 'recorder.loading')}
      </SpokenText>
      <CommonTypography variant="semiRegular" textStyle={styles.text}>
        {t(isLarge ? 'recorder.loadingLargeHint' : 'recorder.loadingHint')}
      </CommonTypography>
    </>
  )
}

const styles = StyleSheet.create({
  text: { color: '#FFFFFF', textAlign: 'center', lineHeight: 22 },
})
