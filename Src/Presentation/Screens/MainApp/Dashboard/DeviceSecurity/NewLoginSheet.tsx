import { StyleSheet, View } from 'react-native'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { BasicModal } from '@/Presentation/Components/Frame/BasicModal'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import type { PendingDeviceApproval } from '@/Services/Auth/devices'
import { isSuspicious, useDeviceTexts } from './deviceTexts'

interface NewLoginSheetProps {
  visible: boolean
  /** `undefined` while the sheet is closed, or once the login is no longer pending. */
  approval: PendingDeviceApproval | undefined
  busy: boolean
  onApprove(): void
  onDeny(): void
  onChangePassword(): void
  onClose(): void
}

export function NewLoginSheet({ visible, approval, busy, ...callbacks }: NewLoginSheetProps) {
  const palette = useDravikTheme()
  const { t, deviceLine, reasonsText } = useDeviceTexts()
  const reasons = approval && reasonsText(approval)
  const isDisabled = !approval || busy
  const mutedText = { ...styles.centred, color: palette.secondaryContent }
  const titleColour = { color: palette.text1 }
  const isRisky = approval !== undefined && isSuspicious(approval)
  const denyButton = (
    <CommonButton
      label={t('devices.newLogin.deny')}
      variant={isRisky ? 'danger' : 'outline'}
      disabled={isDisabled}
      onPress={callbacks.onDeny}
    />
  )
  return (
    <BasicModal
      isVisible={visible}
      onSwipeComplete={callbacks.onClose}
      position="center"
      scrollEnabled
    >
      <View
        role="dialog"
        aria-label={t('devices.newLogin.title')}
        style={[styles.card, { backgroundColor: palette.base_200 }]}
      >
        <View style={[styles.mark, { backgroundColor: `${palette.primary}1F` }]}>
          <Icon name="shield-checkmark-outline" size={30} color={palette.primary} />
        </View>
        <CommonTypography
          role="heading"
          variant="subHeading2"
          fontFamily="Bold"
          textStyle={[styles.centred, titleColour]}
        >
          {t('devices.newLogin.title')}
        </CommonTypography>
        {approval && (
          <CommonTypography variant="semiRegular" textStyle={mutedText}>
            {deviceLine(approval)}
          </CommonTypography>
        )}
        {!!reasons && (
          <CommonTypography variant="semiRegular" textStyle={mutedText}>
            {reasons}
          </CommonTypography>
        )}
        <View style={styles.buttons}>
          {isRisky && denyButton}
          <CommonButton
            label={t('devices.newLogin.approve')}
            variant={isRisky ? 'outline' : 'primary'}
            disabled={isDisabled}
            onPress={callbacks.onApprove}
          />
          {!isRisky && denyButton}
          <CommonButton
            label={t('devices.newLogin.changePassword')}
            variant="outline"
            onPress={callbacks.onChangePassword}
          />
          <CommonButton
            label={t('devices.newLogin.later')}
            variant="plain"
            onPress={callbacks.onClose}
          />
        </View>
      </View>
    </BasicModal>
  )
}

const styles = StyleSheet.create({
  card: { marginHorizontal: 14, padding: 20, borderRadius: 24, gap: 8 },
  mark: {
    width: 64,
    height: 64,
    borderRadius: 32,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    marginBottom: 4,
  },
  centred: { textAlign: 'center', lineHeight: 22 },
  buttons: { gap: 10, marginTop: 12 },
})
