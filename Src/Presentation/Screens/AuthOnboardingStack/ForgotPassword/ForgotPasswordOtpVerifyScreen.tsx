import { useEffect, useRef, useState } from 'react'
import type { TextInput } from 'react-native'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { isDenied, isRateLimited } from '@/Core/Network'
import { showAlert } from '@/Platform/dialogs/alert'
import { showToast } from '@/Platform/dialogs/toast'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { resetPassword, sendResetCode } from '@/Services/Auth/forgottenPassword'
import { keepCodeStep } from '@/Services/Auth/keptCodeStep'
import { isUsablePassword, SHORTEST_PASSWORD } from '@/Services/Auth/password'
import { CodeField } from '../components/CodeField'
import { CodeFrame } from '../components/CodeFrame'
import { FormButton } from '../components/FormButton'
import { maskIdentifier } from '../components/maskIdentifier'
import { CODE_LENGTH } from '../components/readCode'
import { SendAgain } from '../components/SendAgain'
import { TextLink } from '../components/TextLink'
import { sayWhyNot } from './sayWhyNot'

export function ForgotPasswordOtpVerifyScreen() {
  const { t, language } = useTranslation('authOnboardingStack')
  const navigation = useAppNavigation()
  const { identifier: text = '', isEmail = true } =
    useRouteParams<'ForgotPasswordOtpVerifyScreen'>() ?? {}
  const identifier = isEmail ? { email: text } : { phoneNumber: text }
  const [code, setCode] = useState('')
  const [password, setPassword] = useState('')
  const [sentAt, setSentAt] = useState(Date.now)
  const [busy, run] = useBusy()
  const codeField = useRef<TextInput>(null)
  const passwordField = useRef<TextInput>(null)
  /** An earlier try had an unknown outcome: the code may be used up and the new password set. */
  const isUnanswered = useRef(false)

  useEffect(() => {
    if (!text) return navigation.navigate('LoginScreen', undefined, { pop: true })
    return keepCodeStep({
      screen: 'ForgotPasswordOtpVerifyScreen',
      identifier: text,
      isEmail,
    })
  }, [text, isEmail, navigation])

  const focusCode = () => codeField.current?.focus()
  const sayNo = (failure: unknown, withoutReason: string) =>
    void sayWhyNot(failure, withoutReason).then(focusCode)

  const logIn = () => navigation.navigate('LoginScreen', { identifier: text }, { pop: true })
  const sayMaybe = () =>
    void showAlert(t('signIn.errorTitle'), t('signIn.reset.unanswered'), [
      { text: t('signIn.reset.tryAgain'), style: 'cancel', onPress: focusCode },
      { text: t('signIn.reset.logIn'), onPress: logIn },
    ])

  const handleResetPassword = () => {
    if (code.length !== CODE_LENGTH) {
      return showAlert(t('signIn.reset.invalidCodeTitle'), t('signIn.reset.invalidCode')).then(
        focusCode,
      )
    }
    if (!isUsablePassword(password)) {
      const text = t('signIn.reset.shortPassword', { count: inDigits(SHORTEST_PASSWORD, language) })
      return showAlert(t('signIn.reset.invalidPasswordTitle'), text).then(() =>
        passwordField.current?.focus(),
      )
    }
    return run(async () => {
      try {
        await resetPassword(identifier, code, password)
        void showAlert(t('signIn.reset.doneTitle'), t('signIn.reset.done')).then(logIn)
      } catch (failure) {
        if (!isDenied(failure)) isUnanswered.current = true
        if (!isRateLimited(failure)) {
          if (isUnanswered.current) return sayMaybe()
          setCode('')
        }
        sayNo(failure, t('signIn.reset.failed'))
      }
    })
  }

  const sendAgain = () => {
    isUnanswered.current = false
    setCode('')
    focusCode()
    return run(async () => {
      try {
        await sendResetCode(identifier)
        setSentAt(Date.now())
        showToast({ title: t('screens.SubmitOtpScreen.content.sentAgain') })
      } catch (failure) {
        sayNo(failure, t('signIn.reset.notSent'))
      }
    })
  }

  return (
    <CodeFrame testID="ForgotPasswordOtpVerifyScreen" sentTo={maskIdentifier(text, isEmail)}>
      <CodeField
        ref={codeField}
        code={code}
        onChangeCode={(typed) => {
          setCode(typed)
          if (typed.length === CODE_LENGTH) passwordField.current?.focus()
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
      <SendAgain sentAt={sentAt} onPress={sendAgain} />
      <TextLink
        label={t('signIn.reset.backToLogin')}
        onPress={() => navigation.navigate('LoginScreen', undefined, { pop: true })}
      />
    </CodeFrame>
  )
}
