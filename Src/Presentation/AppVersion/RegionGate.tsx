import { StyleSheet, View } from 'react-native'
import { leaveApp } from '@/Platform/frame/appState'
import { FullScreen } from '@/Platform/photos/FullScreen'
import { Picture } from '@/Platform/photos/Picture'
import { IC_TARNIVEL_LOGO } from '@/Presentation/Assets/images'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { translateServerText } from '@/Presentation/Translations/serverSentences'
import { useTranslation } from '@/Presentation/Translations/translator'

/** Blocks the app in countries where it is not available. Cannot be closed. */
export function RegionGate({ title, message }: { title?: string; message?: string }) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const heading = title ? translateServerText(title, language) : t('appVersion.busy')
  return (
    <FullScreen visible animation="none" onBack={leaveApp}>
      <View
        role="dialog"
        tabIndex={-1}
        aria-label={heading}
        style={[styles.screen, { backgroundColor: palette.base_100 }]}
      >
        <View style={styles.column}>
          <Picture source={IC_TARNIVEL_LOGO} fit="contain" style={styles.logo} />
          <CommonTypography
            role="heading"
            variant="subHeading2"
            fontFamily="Bold"
            textStyle={styles.centred}
          >
            {heading}
          </CommonTypography>
          <CommonTypography textStyle={[styles.centred, styles.text]}>
            {message ? translateServerText(message, language) : t('appVersion.busyMessage')}
          </CommonTypography>
          <CommonButton
            label={t('appVersion.understood')}
            onPress={leaveApp}
            buttonStyle={styles.button}
          />
        </View>
      </View>
    </FullScreen>
  )
}

const styles = StyleSheet.create({
  screen: {
    // Gets the initial focus: hide the focus ring.
    outlineStyle: 'solid',
    outlineWidth: 0,
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 24,
  },
  column: { width: '100%', maxWidth: 420, alignItems: 'center', gap: 16 },
  logo: { width: 180, height: 44, marginBottom: 12 },
  centred: { textAlign: 'center' },
  text: { lineHeight: 24, opacity: 0.9 },
  button: { alignSelf: 'stretch', marginTop: 12 },
})
