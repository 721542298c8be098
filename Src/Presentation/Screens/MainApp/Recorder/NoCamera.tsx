import { StyleSheet, View } from 'react-native'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { requestAccess } from '@/Presentation/Hooks/useCameras'
import { useTranslation } from '@/Presentation/Translations/translator'

/** Replaces the camera view if there is no camera or permission. The gallery still works. */
export function NoCamera({ requestPermission }: { requestPermission(): Promise<void> }) {
  const { t } = useTranslation()
  return (
    <CameraNotice
      title={t('recorder.noCameraTitle')}
      text={t('recorder.noCamera')}
      action={t('recorder.allow')}
      onPress={() => void requestAccess('camera', requestPermission)}
    />
  )
}

interface CameraNoticeProps {
  title: string
  text: string
  action: string
  onPress(): void
}

export function CameraNotice({ title, text, action, onPress }: CameraNoticeProps) {
  return (
    <View style={styles.notice}>
      <CommonTypography fontFamily="Bold" variant="subHeading3" textStyle={styles.centred}>
        {title}
      </CommonTypography>
      <CommonTypography color="secondaryContent" textStyle={styles.centred}>
        {text}
      </CommonTypography>
      <CommonButton label={action} buttonStyle={styles.button} onPress={onPress} />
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
    // Keeps the notice between the pills above and the record button below.
    paddingTop: 130,
    paddingBottom: 240,
  },
  centred: { textAlign: 'center' },
  button: { marginTop: 8 },
})
