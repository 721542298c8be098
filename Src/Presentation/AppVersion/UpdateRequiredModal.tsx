import { Pressable, StyleSheet, View } from 'react-native'
import { openExternalLink } from '@/Platform/otherApps/links'
import { FullScreen } from '@/Platform/photos/FullScreen'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

interface UpdateRequiredModalProps {
  forceUpdate: boolean
  storeUrl: string
  message?: string
  onDismiss(): void
}

/** Asks the user to update the app. Can be dismissed unless `forceUpdate`. */
export function UpdateRequiredModal({
  forceUpdate,
  storeUrl,
  message,
  onDismiss,
}: UpdateRequiredModalProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const kind = forceUpdate ? 'required' : 'available'
  const title = t(`appVersion.${kind}`)
  return (
    <FullScreen visible transparent onBack={() => !forceUpdate && onDismiss()}>
      <View style={styles.backdrop}>
        <View
          role="dialog"
          tabIndex={-1}
          aria-label={title}
          style={[styles.card, { backgroundColor: palette.base_100 }]}
        >
          <CommonTypography role="heading" variant="medium" fontFamily="Bold">
            {title}
          </CommonTypography>
          <CommonTypography textStyle={styles.text}>
            {message ?? t(`appVersion.${kind}Message`)}
          </CommonTypography>
          <CommonButton
            label={t('appVersion.update')}
            onPress={() => void openExternalLink(storeUrl)}
            buttonStyle={styles.button}
          />
          {!forceUpdate && (
            <Pressable role="button" onPress={onDismiss} style={styles.later}>
              <CommonTypography variant="semiRegular" color="secondaryContent">
                {t('appVersion.later')}
              </CommonTypography>
            </Pressable>
          )}
        </View>
      </View>
    </FullScreen>
  )
}

const styles = StyleSheet.create({
  backdrop: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 24,
    backgroundColor: 'rgba(0, 0, 0, 0.6)',
  },
  card: {
    // Gets the initial focus: hide the focus ring.
    outlineStyle: 'solid',
    outlineWidth: 0,
    width: '100%',
    maxWidth: 340,
    alignItems: 'center',
    borderRadius: 20,
    padding: 24,
  },
  text: { textAlign: 'center', lineHeight: 24, opacity: 0.9, marginTop: 10, marginBottom: 20 },
  button: { alignSelf: 'stretch' },
  later: { justifyContent: 'center', minHeight: 44, paddingHorizontal: 24, marginTop: 4 },
})
