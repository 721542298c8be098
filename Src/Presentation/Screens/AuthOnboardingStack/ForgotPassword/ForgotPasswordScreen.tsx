import { useState } from 'react'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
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

  const identifier = readIdentifier(typed)
  const { busy, press, field } = useSubmit({
    check: () => ({
      identifier: !typed.trim()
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
    failed: (_why, { error }) => void sayWhyNot(error, t('signIn.reset.notSent')),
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
        value={typed}
        onChangeText={setTyped}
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
