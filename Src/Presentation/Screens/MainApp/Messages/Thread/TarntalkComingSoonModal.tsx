import { Pressable, StyleSheet, View } from 'react-native'
import { FullScreen } from '@/Platform/photos/FullScreen'
import { CommonButton } from '@/Presentation/Components/CommonButton'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon } from '@/Presentation/Components/Icon'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

interface TarntalkComingSoonModalProps {
  /** Which button was pressed. */
  kind: 'audio' | 'video'
  onDismiss(): void
}

/** Says that calls are still to come. */
export function TarntalkComingSoonModal({ kind, onDismiss }: TarntalkComingSoonModalProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  return (
    <FullScreen visible onBack={onDismiss} transparent animation="fade">
      <View style={styles.room}>
        <Pressable
          aria-hidden
          tabIndex={-1}
          onPress={onDismiss}
          style={[StyleSheet.absoluteFill, styles.backdrop]}
        />
        <View
          role="dialog"
          style={[
            styles.box,
            {
              backgroundColor: palette.base_100,
              borderColor: palette.dark ? palette.base_400 : `${palette.primary}26`,
            },
          ]}
        >
          <View style={[styles.mark, { backgroundColor: `${palette.primary}1F` }]}>
            <Icon
              name={kind === 'video' ? 'videocam-outline' : 'call-outline'}
              size={36}
              color={palette.primary}
            />
          </View>
          <CommonTypography
            role="heading"
            variant="subHeading1"
            fontFamily="Bold"
            textStyle={styles.centred}
          >
            {t(kind === 'video' ? 'messages.videoCallTitle' : 'messages.voiceCallTitle')}
          </CommonTypography>
          <CommonTypography textStyle={styles.centred}>
            {t('messages.callsToCome')}
          </CommonTypography>
          <CommonTypography
            variant="semiRegular"
            color="secondaryContent"
            textStyle={styles.centred}
          >
            {t('messages.callsToComeMore')}
          </CommonTypography>
          <CommonButton
            label={t('messages.okay')}
            onPress={onDismiss}
            buttonStyle={styles.button}
          />
        </View>
      </View>
    </FullScreen>
  )
}

const styles = StyleSheet.create({
  room: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24 },
  backdrop: { backgroundColor: 'rgba(0, 0, 0, 0.55)' },
  box: {
    alignItems: 'center',
    gap: 12,
    width: '100%',
    maxWidth: 340,
    padding: 28,
    borderWidth: 1,
    borderRadius: 20,
  },
  mark: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 80,
    height: 80,
    marginBottom: 8,
    borderRadius: 40,
  },
  centred: { textAlign: 'center' },
  button: { alignSelf: 'stretch', marginTop: 12 },
})
