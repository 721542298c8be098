import { Pressable, StyleSheet, View } from 'react-native'
import { FullScreen } from '@/Platform/photos/FullScreen'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { CommonTypography } from './CommonTypography'
import { Icon } from './Icon'

export interface ApiErrorModalProps {
  visible: boolean
  title?: string
  message: string
  onDismiss(): void
}

/** A dialog that tells of one failure. */
export function ApiErrorModal({ visible, title, message, onDismiss }: ApiErrorModalProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const heading = title ?? t('shared.somethingWentWrong')
  const box = {
    backgroundColor: palette.base_100,
    borderColor: palette.dark ? palette.base_400 : 'rgba(255, 78, 140, 0.15)',
  }
  return (
    <FullScreen visible={visible} onBack={onDismiss} transparent>
      <View style={styles.room}>
        <Pressable
          aria-hidden
          tabIndex={-1}
          onPress={onDismiss}
          style={[StyleSheet.absoluteFill, styles.backdrop]}
        />
        <View role="alertdialog" aria-label={heading} style={[styles.box, box]}>
          <View style={styles.mark}>
            <Icon name="alert-circle" size={48} color="#DC2626" />
          </View>
          <CommonTypography variant="medium" fontFamily="Bold" role="heading" style={styles.title}>
            {heading}
          </CommonTypography>
          <CommonTypography style={styles.message}>{message}</CommonTypography>
          <Pressable
            role="button"
            onPress={onDismiss}
            style={[styles.button, { backgroundColor: palette.primary }]}
          >
            <CommonTypography fontFamily="Bold" style={styles.buttonText}>
              {t('dialogs.ok')}
            </CommonTypography>
          </Pressable>
        </View>
      </View>
    </FullScreen>
  )
}

const styles = StyleSheet.create({
  room: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24 },
  backdrop: { backgroundColor: 'rgba(0, 0, 0, 0.55)' },
  box: { width: '100%', maxWidth: 340, borderRadius: 20, borderWidth: 1, padding: 28 },
  mark: {
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    width: 80,
    height: 80,
    borderRadius: 40,
    backgroundColor: '#FEE2E2',
  },
  title: { marginTop: 20, marginBottom: 12, textAlign: 'center' },
  message: { marginBottom: 24, opacity: 0.9, textAlign: 'center' },
  button: { alignItems: 'center', borderRadius: 12, paddingVertical: 14 },
  buttonText: { color: 'white' },
})
