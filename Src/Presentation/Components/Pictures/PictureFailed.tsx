import { StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { Icon } from './Icon'

/** Shown instead of a picture that failed to load. The parent has to reload it on a press. */
export function PictureFailed() {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  return (
    <View style={styles.background}>
      <Icon name="refresh" size={24} color={palette.secondaryContent} />
      <CommonTypography variant="small" color="secondaryContent">
        {t('shared.retry')}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  background: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
  },
})
