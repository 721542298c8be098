import { StyleSheet, View } from 'react-native'
import { openAppSettings } from '@/Platform/phone/links'
import { permission } from '@/Platform/phone/permissions'
import { CommonButton } from '@/Presentation/Components/CommonButton'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { useTranslation } from '@/Presentation/Translations/translator'

/** In place of the camera's picture. A video can still be chosen. */
export function NoCamera({ onAsk }: { onAsk(): Promise<void> }) {
  const { t } = useTranslation()
  const allow = async () => {
    if ((await permission('camera')) === 'blocked') await openAppSettings()
    else await onAsk()
  }
  return (
    <View style={styles.notice}>
      <CommonTypography fontFamily="Bold" variant="subHeading3" textStyle={styles.centred}>
        {t('recorder.noCameraTitle')}
      </CommonTypography>
      <CommonTypography color="secondaryContent" textStyle={styles.centred}>
        {t('recorder.noCamera')}
      </CommonTypography>
      <CommonButton label={t('recorder.allow')} buttonStyle={styles.button} onPress={allow} />
    </View>
  )
}

const styles = StyleSheet.create({
  notice: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    paddingLeft: 28,
    paddingRight: 84,
    paddingBottom: 120,
  },
  centred: { textAlign: 'center' },
  button: { marginTop: 8 },
})
