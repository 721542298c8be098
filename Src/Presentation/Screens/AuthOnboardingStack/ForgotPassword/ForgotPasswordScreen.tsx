import { useState } from 'react'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { useTranslation } from '@/Presentation/Translations/translator'
import { sendResetCode } from '@/Services/Auth/forgottenPassword'
import { readIdentifier } from '@/Services/Auth/identifier'
import { AuthFrame } from '../components/AuthFrame'
import { FormButton } from '../components/FormButton'
import { TextLink } from '../components/TextLink'
import { sayWhyNot } from './sayWhyNot'

export function ForgotPasswordScreen() {
  const { t } = useTranslation('authOnboardingStack')
  const navigation = useAppNavigation()
  const [typed, setTyped] = useState('')
  const [busy, run] = useBusy()

  const handleSendResetCode = () => {
    if (!typed.trim()) {
      return showAlert(t('signIn.reset.requiredTitle'), t('signIn.reset.noIdentifier'))
    }
    const identifier = readIdentifier(typed)
    if (!identifier) {
      return showAlert(t('signIn.invalidTitle'), t('signIn.invalidIdentifier'))
    }
    const isEmail = 'email' in identifier
    const sentTo = isEmail ? identifier.email : identifier.phoneNumber
    const enterCode = () =>
      navigation.navigate('ForgotPasswordOtpVerifyScreen', { identifier: sentTo, isEmail })
    return run(async () => {
      try {
        await sendResetCode(identifier)
        void showAlert(t('signIn.reset.sentTitle'), t('signIn.reset.sent')).then(enterCode)
      } catch (failure) {
        void sayWhyNot(failure, t('signIn.reset.notSent'))
      }
    })
  }

  return (
    <AuthFrame
      testID="ForgotPasswordScreen"
      heading={t('screens.ForgotPasswordScreen.content.heading')}
      subHeading={t('screens.ForgotPasswordScreen.content.subHeading')}
    >
      <TextField
        label={t('screens.ForgotPasswordScreen.content.inputFields.mobileOrEmail.title')}
        placeholder={t(
          'screens.ForgotPasswordScreen.content.inputFields.mobileOrEmail.placeholder',
        )}
        value={typed}
        onChangeText={setTyped}
        keyboardType="email-address"
        autoComplete="username"
        returnKeyType="send"
        onSubmitEditing={handleSendResetCode}
      />
      <FormButton
        label={t('screens.ForgotPasswordScreen.content.actionButton')}
        busy={busy}
        onPress={handleSendResetCode}
      />
      <TextLink
        label={t('screens.ForgotPasswordScreen.content.goBack')}
        onPress={() => navigation.navigate('LoginScreen', undefined, { pop: true })}
      />
    </AuthFrame>
  )
}
