import { useState } from 'react'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { useTranslation } from '@/Presentation/Translations/translator'
import { sendResetCode } from '@/Services/Auth/forgottenPassword'
import { parseIdentifier } from '@/Services/Auth/identifier'
import { AuthFrame } from '../components/AuthFrame'
import { FormButton } from '../components/FormButton'
import { TextLink } from '../components/TextLink'
import { showFailure } from './showFailure'

export function ForgotPasswordScreen() {
  const { t } = useTranslation('authOnboardingStack')
  const navigation = useAppNavigation()
  const [input, setInput] = useState('')

  const identifier = parseIdentifier(input)
  const { busy, press, field } = useSubmit({
    validate: () => ({
      identifier: !input.trim()
        ? t('signIn.reset.noIdentifier')
        : !identifier && t('signIn.invalidIdentifier'),
    }),
    async send() {
      if (!identifier) return
      await sendResetCode(identifier)
      const isEmail = 'email' in identifier
      const sentTo = isEmail ? identifier.email : identifier.phoneNumber
      void showAlert(t('signIn.reset.sentTitle'), t('signIn.reset.sent')).then(() =>
        navigation.navigate('ForgotPasswordOtpVerifyScreen', { identifier: sentTo, isEmail }),
      )
    },
    onFailure: (_reason, { error }) => void showFailure(error, t('signIn.reset.notSent')),
  })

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
        {...field('identifier')}
        value={input}
        onChangeText={setInput}
        keyboardType="email-address"
        autoComplete="username"
        returnKeyType="send"
        onSubmitEditing={press}
      />
      <FormButton
        label={t('screens.ForgotPasswordScreen.content.actionButton')}
        busy={busy}
        onPress={press}
      />
      <TextLink
        label={t('screens.ForgotPasswordScreen.content.goBack')}
        onPress={() => navigation.navigate('LoginScreen', undefined, { pop: true })}
      />
    </AuthFrame>
  )
}
