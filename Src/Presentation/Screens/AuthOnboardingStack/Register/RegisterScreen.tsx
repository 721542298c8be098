import { useRef, useState } from 'react'
import type { TextInput } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { useTranslation } from '@/Presentation/Translations/translator'
import { AuthFrame } from '../components/AuthFrame'
import { FormButton } from '../components/FormButton'
import { GoogleButton } from '../components/GoogleButton'
import { handleGoogleSignIn } from '../components/handleGoogleSignIn'
import { SwitchLine } from '../components/SwitchLine'
import { findMistakes, handleRegister, type RegisterForm } from './handleRegister'

export function RegisterScreen() {
  const { t } = useTranslation('authOnboardingStack')
  const navigation = useAppNavigation()
  const [form, setForm] = useState<RegisterForm>({
    identifier: '',
    password: '',
    confirmation: '',
  })
  const [googleBusy, runUnlessGoogleBusy] = useBusy()
  const passwordField = useRef<TextInput>(null)
  const confirmationField = useRef<TextInput>(null)

  const openLogin = () =>
    navigation.navigate('LoginScreen', { identifier: form.identifier.trim() }, { pop: true })
  const { busy, press, field } = useSubmit<keyof RegisterForm, void>({
    validate: () =>
      Object.fromEntries(
        Object.entries(findMistakes(form)).map(([name, mistake]) => [
          name,
          mistake && t(`signIn.register.${mistake}`),
        ]),
      ),
    send: () =>
      handleRegister(navigation, form, {
        text: t('screens.RegisterScreen.content.loginAction'),
        onPress: openLogin,
      }),
    failureTitle: t('signIn.errorTitle'),
  })

  return (
    <AuthFrame
      testID="RegisterScreen"
      heading={t('screens.RegisterScreen.content.heading')}
      subHeading={t('screens.RegisterScreen.content.subHeading')}
      footer={
        <>
          <GoogleButton
            busy={googleBusy}
            disabled={busy}
            onPress={() => runUnlessGoogleBusy(() => handleGoogleSignIn(navigation))}
          />
          <SwitchLine
            question={t('screens.RegisterScreen.content.loginTitle')}
            action={t('screens.RegisterScreen.content.loginAction')}
            onPress={openLogin}
          />
        </>
      }
    >
      <TextField
        {...field('identifier')}
        label={t('screens.LoginScreen.content.inputFields.mobileOrEmail.title')}
        value={form.identifier}
        onChangeText={(identifier) => setForm({ ...form, identifier })}
        keyboardType="email-address"
        autoComplete="username"
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => passwordField.current?.focus()}
      />
      <TextField
        ref={passwordField}
        {...field('password')}
        secret
        label={t('screens.RegisterScreen.content.inputFields.password.title')}
        value={form.password}
        onChangeText={(password) => setForm({ ...form, password })}
        autoComplete="new-password"
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => confirmationField.current?.focus()}
      />
      <TextField
        ref={confirmationField}
        {...field('confirmation')}
        secret
        label={t('screens.RegisterScreen.content.inputFields.confirmPassword.title')}
        value={form.confirmation}
        onChangeText={(confirmation) => setForm({ ...form, confirmation })}
        autoComplete="new-password"
        returnKeyType="go"
        onSubmitEditing={press}
      />
      <FormButton
        label={t('screens.RegisterScreen.content.actionButton')}
        busy={busy}
        disabled={googleBusy}
        onPress={press}
      />
    </AuthFrame>
  )
}
