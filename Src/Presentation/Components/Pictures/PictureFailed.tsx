import { StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { Icon } from './Icon'

/** In the place of a picture that did not come. What it lies in asks for it again when it is pressed. */
export function PictureFailed() {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  return (
    <View style={styles.ground}>
      <Icon name="refresh" size={24} color={palette.secondaryContent} />
      <CommonTypography variant="small" color="secondaryContent">
        {t('shared.retry')}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  ground: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', gap: 6 },
})
