import { StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { TextLink } from './TextLink'
import { useSecondsUntil } from './useSecondsUntil'

const WAIT_MS = 60_000

/** Offers to send a new code, one minute after the last one was sent (`sentAt`). */
export function ResendLink({ sentAt, onPress }: { sentAt: number; onPress: () => void }) {
  const { t, language } = useTranslation('authOnboardingStack')
  const seconds = useSecondsUntil(sentAt + WAIT_MS)
  if (!seconds) {
    return <TextLink label={t('screens.SubmitOtpScreen.content.sendAgain')} onPress={onPress} />
  }
  const countdown = `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`
  return (
    <View style={styles.wait}>
      <CommonTypography variant="semiRegular" color="secondaryContent">
        {t('screens.SubmitOtpScreen.content.sendAgainIn', {
          time: formatDigits(countdown, language),
        })}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  wait: { minHeight: 48, alignItems: 'center', justifyContent: 'center' },
})
