import { StyleSheet, View } from 'react-native'
import { FullScreen } from '@/Platform/photos/FullScreen'
import { AppLockPinScreen } from '@/Presentation/AppLock/AppLockPinScreen'
import { pinColours } from '@/Presentation/AppLock/pinColours'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { PIN_LENGTH } from '@/Services/AppLock/lockState'
import type { PinStep } from './pinFlow'
import { usePinFlow } from './usePinFlow'

const TEXT_KEYS = {
  create: 'create',
  confirm: 'confirm',
  checkToChange: 'verifyChange',
  checkToTurnOff: 'verifyDisable',
} as const

/** Turns the app lock on or off, or changes its PIN. Starts anew each time it opens. */
export function AppLockFlow({ onClose }: { onClose(): void }) {
  const { t } = useTranslation()
  const { state, dispatch, submit } = usePinFlow(onClose)
  const { step, pin, error, isBusy, isLockOn } = state
  if (step === 'manage') {
    return (
      <ManageCard
        onChooseStep={(nextStep) => dispatch({ type: 'went', nextStep })}
        onClose={onClose}
      />
    )
  }
  const textKey = TEXT_KEYS[step]
  const isFirstStep = step === 'create' && !isLockOn
  return (
    <AppLockPinScreen
      testID="AppLockFlow"
      title={t(`settingsScreen.appLock.${textKey}Title`)}
      subtitle={t(`settingsScreen.appLock.${textKey}Subtitle`)}
      value={pin}
      errorText={error}
      busy={isBusy}
      main={{
        label: t(`settingsScreen.appLock.${textKey}Button`),
        disabled: pin.length < PIN_LENGTH,
        onPress: submit,
      }}
      others={[
        isFirstStep
          ? { label: t('settingsScreen.appLock.secondaryCancel'), onPress: onClose }
          : {
              label: t(
                `settingsScreen.appLock.tertiary${step === 'confirm' ? 'StartOver' : 'Back'}`,
              ),
              onPress: () => dispatch({ type: 'back' }),
            },
      ]}
      onClose={onClose}
      onChangeValue={(value) => dispatch({ type: 'typed', value })}
    />
  )
}

interface ManageCardProps {
  onChooseStep(nextStep: PinStep): void
  onClose(): void
}

function ManageCard({ onChooseStep, onClose }: ManageCardProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const colours = pinColours(palette)
  return (
    <FullScreen visible animation="none" onBack={onClose} testID="AppLockManage">
      <View style={[styles.screen, { backgroundColor: colours.screen }]}>
        <View
          role="dialog"
          tabIndex={-1}
          aria-label={t('settingsScreen.appLock.manageTitle')}
          style={[styles.card, { backgroundColor: colours.card }]}
        >
          <View style={[styles.mark, { backgroundColor: `${palette.primary}26` }]}>
            <Icon name="shield-checkmark" size={28} color={palette.primary} />
          </View>
          <CommonTypography
            role="heading"
            variant="subHeading3"
            fontFamily="Bold"
            textStyle={{ color: colours.foreground }}
          >
            {t('settingsScreen.appLock.manageTitle')}
          </CommonTypography>
          <CommonTypography
            variant="semiRegular"
            textStyle={[styles.text, { color: colours.secondary }]}
          >
            {t('settingsScreen.appLock.manageSubtitle')}
          </CommonTypography>
          <CommonButton
            label={t('settingsScreen.appLock.changePin')}
            onPress={() => onChooseStep('checkToChange')}
            buttonStyle={styles.button}
          />
          <CommonButton
            label={t('settingsScreen.appLock.turnOff')}
            variant="outline"
            onPress={() => onChooseStep('checkToTurnOff')}
            buttonStyle={styles.button}
            labelStyle={{ color: palette.errorText }}
          />
          <CommonButton
            label={t('settingsScreen.appLock.cancel')}
            variant="plain"
            onPress={onClose}
            buttonStyle={styles.button}
          />
        </View>
      </View>
    </FullScreen>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 16 },
  card: {
    // The card gets the initial focus: replace the browser's focus ring with one of width 0.
    outlineStyle: 'solid',
    outlineWidth: 0,
    alignItems: 'center',
    gap: 12,
    width: '100%',
    maxWidth: 380,
    borderRadius: 24,
    padding: 24,
  },
  mark: { alignItems: 'center', justifyContent: 'center', width: 60, height: 60, borderRadius: 30 },
  text: { textAlign: 'center', lineHeight: 20, marginBottom: 8 },
  button: { alignSelf: 'stretch' },
})
