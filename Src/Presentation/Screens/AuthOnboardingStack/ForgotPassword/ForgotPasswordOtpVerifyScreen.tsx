import { useEffect, useRef, useState } from 'react'
import type { TextInput } from 'react-native'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { isCredentialRefusal, isRateLimited } from '@/Core/Network'
import { showAlert } from '@/Platform/dialogs/alert'
import { showToast } from '@/Platform/dialogs/toast'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { resetPassword, sendResetCode } from '@/Services/Auth/forgottenPassword'
import { storeCodeStep } from '@/Services/Auth/keptCodeStep'
import { isUsablePassword, MIN_PASSWORD_LENGTH } from '@/Services/Auth/password'
import { CodeEntryFrame } from '../components/CodeEntryFrame'
import { CodeField } from '../components/CodeField'
import { FormButton } from '../components/FormButton'
import { maskIdentifier } from '../components/maskIdentifier'
import { ResendLink } from '../components/ResendLink'
import { CODE_LENGTH } from '../components/readCode'
import { TextLink } from '../components/TextLink'
import { showFailure } from './showFailure'

export function ForgotPasswordOtpVerifyScreen() {
  const { t, language } = useTranslation('authOnboardingStack')
  const navigation = useAppNavigation()
  const { identifier: emailOrPhone = '', isEmail = true } =
    useRouteParams<'ForgotPasswordOtpVerifyScreen'>() ?? {}
  const identifier = isEmail ? { email: emailOrPhone } : { phoneNumber: emailOrPhone }
  const [code, setCode] = useState('')
  const [password, setPassword] = useState('')
  const [sentAt, setSentAt] = useState(Date.now)
  const [busy, runUnlessBusy] = useBusy()
  const codeField = useRef<TextInput>(null)
  const passwordField = useRef<TextInput>(null)
  /** An earlier try had an unknown outcome: the code may be used up and the new password set. */
  const mayHaveSucceeded = useRef(false)

  useEffect(() => {
    if (!emailOrPhone) return navigation.navigate('LoginScreen', undefined, { pop: true })
    return storeCodeStep({
      screen: 'ForgotPasswordOtpVerifyScreen',
      identifier: emailOrPhone,
      isEmail,
    })
  }, [emailOrPhone, isEmail, navigation])

  const focusCode = () => codeField.current?.focus()
  const showFailureAndFocus = (failure: unknown, fallback: string) =>
    void showFailure(failure, fallback).then(focusCode)

  const openLogin = () =>
    navigation.navigate('LoginScreen', { identifier: emailOrPhone }, { pop: true })
  const offerRetryOrLogin = () =>
    void showAlert(t('signIn.errorTitle'), t('signIn.reset.unanswered'), [
      { text: t('signIn.reset.tryAgain'), style: 'cancel', onPress: focusCode },
      { text: t('signIn.reset.logIn'), onPress: openLogin },
    ])

  const handleResetPassword = () => {
    if (code.length !== CODE_LENGTH) {
      return showAlert(t('signIn.reset.invalidCodeTitle'), t('signIn.reset.invalidCode')).then(
        focusCode,
      )
    }
    if (!isUsablePassword(password)) {
      const text = t('signIn.reset.shortPassword', {
        count: formatDigits(MIN_PASSWORD_LENGTH, language),
      })
      return showAlert(t('signIn.reset.invalidPasswordTitle'), text).then(() =>
        passwordField.current?.focus(),
      )
    }
    return runUnlessBusy(async () => {
      try {
        await resetPassword(identifier, code, password)
        void showAlert(t('signIn.reset.doneTitle'), t('signIn.reset.done')).then(openLogin)
      } catch (failure) {
        if (!isCredentialRefusal(failure)) mayHaveSucceeded.current = true
        // After too many tries, the server has not checked the code: keep it.
        if (!isRateLimited(failure)) {
          if (mayHaveSucceeded.current) return offerRetryOrLogin()
          setCode('')
        }
        showFailureAndFocus(failure, t('signIn.reset.failed'))
      }
    })
  }

  const resendCode = () => {
    mayHaveSucceeded.current = false
    setCode('')
    focusCode()
    return runUnlessBusy(async () => {
      try {
        await sendResetCode(identifier)
        setSentAt(Date.now())
        showToast({ title: t('screens.SubmitOtpScreen.content.sentAgain') })
      } catch (failure) {
        showFailureAndFocus(failure, t('signIn.reset.notSent'))
      }
    })
  }

  return (
    <CodeEntryFrame
      testID="ForgotPasswordOtpVerifyScreen"
      sentTo={maskIdentifier(emailOrPhone, isEmail)}
    >
      <CodeField
        ref={codeField}
        code={code}
        onChangeCode={(newCode) => {
          setCode(newCode)
          if (newCode.length === CODE_LENGTH) passwordField.current?.focus()
        }}
        returnKeyType="next"
        onSubmitEditing={() => passwordField.current?.focus()}
      />
      <TextField
        ref={passwordField}
        secret
        label={t('signIn.reset.newPassword')}
        placeholder={t('signIn.reset.newPasswordHint')}
        value={password}
        onChangeText={setPassword}
        autoComplete="new-password"
        returnKeyType="go"
        onSubmitEditing={handleResetPassword}
      />
      <FormButton
        label={t('screens.SubmitOtpScreen.content.actionButton')}
        busy={busy}
        onPress={handleResetPassword}
      />
      <ResendLink sentAt={sentAt} onPress={resendCode} />
      <TextLink
        label={t('signIn.reset.backToLogin')}
        onPress={() => navigation.navigate('LoginScreen', undefined, { pop: true })}
      />
    </CodeEntryFrame>
  )
}
