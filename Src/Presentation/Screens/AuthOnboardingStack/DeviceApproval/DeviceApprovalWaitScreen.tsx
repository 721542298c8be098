import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useState } from 'react'
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { SpokenText } from '@/Presentation/Components/Texts/SpokenText'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { dateTimeText } from '@/Presentation/Translations/dates'
import { useTranslation } from '@/Presentation/Translations/translator'
import { AuthBackground } from '../components/AuthBackground'
import { TextLink } from '../components/TextLink'
import { getOtpParams } from './getOtpParams'
import { useSignInApproval } from './useSignInApproval'

/** Remounts for a new login request: the screen may still be open with an older one. */
export function DeviceApprovalWaitScreen() {
  const params = useRouteParams<'DeviceApprovalWaitScreen'>()
  return <ApprovalWait key={params.pendingApproval.requestToken} />
}

const STATUS_ICONS: Record<string, IconName> = {
  PENDING: 'time-outline',
  APPROVED: 'checkmark-circle-outline',
  DENIED: 'close-circle-outline',
  EXPIRED: 'close-circle-outline',
}

function ApprovalWait() {
  const { t, language } = useTranslation('authOnboardingStack')
  const palette = useDravikTheme()
  const navigation = useAppNavigation()
  const params = useRouteParams<'DeviceApprovalWaitScreen'>()
  const { challenge, status, message, busy, refresh, retrySignIn } = useSignInApproval(params)
  const expiresAt = new Date(challenge.expiresAt ?? '')

  const [isOpeningOtp, setOpeningOtp] = useState(false)
  useFocusEffect(useCallback(() => setOpeningOtp(false), []))
  const verifyByCode = () => {
    const otpParams = getOtpParams(params.retryRequest, params.profileSetupParams)
    if (otpParams) {
      setOpeningOtp(true)
      navigation.navigate('VerifyOtpScreen', otpParams)
    } else {
      void showAlert(
        t('deviceApprovalWaitScreen.otpUnavailableTitle'),
        t('deviceApprovalWaitScreen.otpUnavailableMessage'),
      )
    }
  }

  const mutedText = { color: palette.secondaryContent }
  return (
    <AuthBackground testID="DeviceApprovalWaitScreen" spaceAbove={8}>
      <Pressable
        role="button"
        accessibilityLabel={t('deviceApprovalWaitScreen.goBack')}
        onPress={() => navigation.goBack()}
        style={styles.back}
      >
        <Icon name="arrow-back" color={palette.text1} />
      </Pressable>

      <View style={[styles.badge, { backgroundColor: `${palette.primary}1F` }]}>
        <Icon name="phone-portrait-outline" size={40} color={palette.primary} />
      </View>
      <CommonTypography
        role="heading"
        variant="heading3"
        fontFamily="Bold"
        color="text1"
        textStyle={[styles.centred, { lineHeight: 32 }]}
      >
        {t('deviceApprovalWaitScreen.title')}
      </CommonTypography>
      <SpokenText textStyle={[styles.centred, styles.message, mutedText]}>{message}</SpokenText>

      <View style={[styles.device, { backgroundColor: palette.surface4 }]}>
        <CommonTypography variant="semiRegular" textStyle={mutedText}>
          {t('deviceApprovalWaitScreen.requestedDevice')}
        </CommonTypography>
        <CommonTypography fontFamily="Medium" color="text1" textStyle={{ lineHeight: 24 }}>
          {challenge.deviceName || t('deviceApprovalWaitScreen.newDevice')}
        </CommonTypography>
        {!Number.isNaN(expiresAt.getTime()) && (
          <CommonTypography variant="semiRegular" textStyle={mutedText}>
            {t('deviceApprovalWaitScreen.expires', { value: dateTimeText(expiresAt, language) })}
          </CommonTypography>
        )}
      </View>
      <View style={[styles.pill, { backgroundColor: `${palette.primary}1F` }]}>
        {busy ? (
          <ActivityIndicator size={18} color={palette.primary} />
        ) : (
          <Icon name={STATUS_ICONS[status] ?? 'time-outline'} size={18} color={palette.primary} />
        )}
        <CommonTypography variant="semiRegular" fontFamily="Medium" color="primaryText">
          {t('deviceApprovalWaitScreen.status')}:{' '}
          {status in STATUS_ICONS ? t(`deviceApprovalWaitScreen.statuses.${status}`) : status}
        </CommonTypography>
      </View>

      <View style={styles.foot}>
        <CommonButton
          label={
            status === 'APPROVED'
              ? t('deviceApprovalWaitScreen.finishLogin')
              : t('deviceApprovalWaitScreen.refreshStatus')
          }
          loading={busy}
          onPress={status === 'APPROVED' ? retrySignIn : refresh}
        />
        <CommonButton
          label={t('deviceApprovalWaitScreen.verifyOtp')}
          variant="outline"
          loading={isOpeningOtp}
          buttonStyle={{ backgroundColor: palette.base_100 }}
          onPress={verifyByCode}
        />
        <TextLink
          label={t('deviceApprovalWaitScreen.goBack')}
          onPress={() => navigation.goBack()}
        />
      </View>
    </AuthBackground>
  )
}

const styles = StyleSheet.create({
  back: { width: 48, height: 48, marginLeft: -12, justifyContent: 'center', alignItems: 'center' },
  badge: {
    width: 88,
    height: 88,
    borderRadius: 44,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    marginTop: 16,
    marginBottom: 24,
  },
  centred: { textAlign: 'center' },
  message: { marginTop: 12, lineHeight: 24 },
  device: { marginTop: 28, padding: 16, borderRadius: 16, gap: 4 },
  pill: {
    flexDirection: 'row',
    alignSelf: 'center',
    alignItems: 'center',
    gap: 8,
    height: 36,
    paddingHorizontal: 16,
    borderRadius: 18,
    marginTop: 16,
  },
  foot: { marginTop: 'auto', paddingTop: 28, gap: 12 },
})
