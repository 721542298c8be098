import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useAnimatedStyle, useSharedValue, withSequence, withTiming } from 'react-native-reanimated'
import { settings } from '@/Core/settings'
import { holdAlerts, showLockAlert } from '@/Platform/dialogs/alert'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { askToLogOut } from '@/Presentation/Profile/askToLogOut'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { getAppLockRemainingLockout, getAppLockSettings } from '@/Services/AppLock/appLock'
import { MAX_FAILED_ATTEMPTS, PIN_LENGTH, pinDigits } from '@/Services/AppLock/lockState'
import { unlock } from '@/Services/AppLock/unlock'
import { AppLockPinScreen } from './AppLockPinScreen'
import { pinColours } from './pinColours'

const SUBMIT_DELAY_MS = 80
/** How long the keypad waits for the server's response before it accepts another PIN. */
const SERVER_TIMEOUT_MS = 5000
const waitForTimeout = () =>
  new Promise<'late'>((resolve) => setTimeout(() => resolve('late'), SERVER_TIMEOUT_MS))

const SHAKE = [
  [12, 55],
  [-12, 55],
  [10, 45],
  [-10, 45],
  [0, 45],
] as const

/** How long the keypad stays locked after too many wrong PINs, updated every second. */
function useLockout() {
  const [remainingMs, setRemaining] = useState(getAppLockRemainingLockout)
  const isLockedOut = remainingMs > 0
  useEffect(() => {
    if (!isLockedOut) return
    const timer = setInterval(() => setRemaining(getAppLockRemainingLockout()), 1000)
    return () => clearInterval(timer)
  }, [isLockedOut])
  return { remainingMs, refreshLockout: () => setRemaining(getAppLockRemainingLockout()) }
}

/** Covers the whole app while it is locked, and asks for the PIN. */
export function AppLockGate() {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const [enteredPin, setEnteredPin] = useState('')
  const [isBusy, runUnlessBusy] = useBusy()
  const [error, setError] = useState<string>()
  const { remainingMs, refreshLockout } = useLockout()
  const shakeOffset = useSharedValue(0)
  const dotsStyle = useAnimatedStyle(() => ({ transform: [{ translateX: shakeOffset.value }] }))
  useLayoutEffect(() => holdAlerts('lock'), [])

  const showWrongPin = () => {
    shakeOffset.value = withSequence(...SHAKE.map(([to, duration]) => withTiming(to, { duration })))
    const attemptsLeft = MAX_FAILED_ATTEMPTS - (getAppLockSettings()?.failedAttempts ?? 0)
    setError(
      attemptsLeft > 0
        ? t('appLock.wrong', { count: formatDigits(attemptsLeft, language) })
        : undefined,
    )
    refreshLockout()
  }

  /**
   * The check of an earlier PIN is overdue; its result still counts when it comes. Until then the
   * next PIN has no time limit, so that guesses cannot pile up and evade the lockout.
   */
  const isCheckOverdue = useRef(false)
  const submit = (pin: string) =>
    runUnlessBusy(async () => {
      if (getAppLockRemainingLockout() > 0) return
      setError(undefined)
      const unlockResult = unlock(pin)
      const result = await (isCheckOverdue.current
        ? unlockResult
        : Promise.race([unlockResult, waitForTimeout()]))
      setEnteredPin('')
      if (result === 'wrong') showWrongPin()
      if (result === 'unknown' || result === 'late') setError(t('appLock.unknown'))
      if (result !== 'late') return
      isCheckOverdue.current = true
      void unlockResult.then((lateResult) => {
        isCheckOverdue.current = false
        if (lateResult === 'wrong') showWrongPin()
      })
    })

  const onLogout = () => runUnlessBusy(() => askToLogOut({ show: showLockAlert }))
  // Only support can turn off a forgotten PIN: turning it off in the app requires the PIN itself.
  const onForgotPin = () =>
    showLockAlert(
      t('appLock.forgotten'),
      t('appLock.forgottenHelp', { email: settings.supportEmail }),
    )

  const onChangePin = (value: string) => {
    const pin = pinDigits(value)
    setEnteredPin(pin)
    setError(undefined)
    // Delay the check, so that the last dot is visible first.
    if (pin.length === PIN_LENGTH) setTimeout(() => void submit(pin), SUBMIT_DELAY_MS)
  }

  const secondsLeft = Math.ceil(remainingMs / 1000)
  const countdown = `${Math.floor(secondsLeft / 60)}:${String(secondsLeft % 60).padStart(2, '0')}`
  return (
    <>
      {/* Covers the app at once: the native window of the keypad opens a moment later. */}
      <View style={[StyleSheet.absoluteFill, { backgroundColor: pinColours(palette).screen }]} />
      <AppLockPinScreen
        testID="AppLockGate"
        title={t('appLock.title')}
        subtitle={t('appLock.subtitle')}
        value={enteredPin}
        dotsStyle={dotsStyle}
        errorText={
          secondsLeft > 0
            ? t('appLock.lockedOut', { time: formatDigits(countdown, language) })
            : error
        }
        busy={isBusy}
        isLocked={secondsLeft > 0}
        main={{
          label: t('appLock.unlock'),
          disabled: enteredPin.length !== PIN_LENGTH,
          onPress: () => void submit(enteredPin),
        }}
        others={[
          { label: t('appLock.forgotten'), onPress: onForgotPin },
          {
            label: t('settingsScreen.session.logout'),
            disabled: secondsLeft > 0,
            onPress: onLogout,
          },
        ]}
        onChangeValue={onChangePin}
      />
    </>
  )
}
