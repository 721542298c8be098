import { useRef, useState } from 'react'
import type { TextInput } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { useTranslation } from '@/Presentation/Translations/translator'
import { AuthFrame } from '../components/AuthFrame'
import { FormButton } from '../components/FormButton'
import { GoogleButton } from '../components/GoogleButton'
import { handleGoogleSignIn } from '../components/handleGoogleSignIn'
import { SwitchLine } from '../components/SwitchLine'
import { findMistake, handleRegister, type RegisterForm } from './handleRegister'

export function RegisterScreen() {
  const { t } = useTranslation('authOnboardingStack')
  const navigation = useAppNavigation()
  const [form, setForm] = useState<RegisterForm>({
    identifier: '',
    password: '',
    confirmation: '',
  })
  const [busy, run] = useBusy()
  const [withGoogle, runGoogle] = useBusy()
  const fields = {
    identifier: useRef<TextInput>(null),
    password: useRef<TextInput>(null),
    confirmation: useRef<TextInput>(null),
  }

  const openLogin = () =>
    navigation.navigate('LoginScreen', { identifier: form.identifier.trim() }, { pop: true })
  const register = async () => {
    const mistake = findMistake(form)
    if (mistake) {
      await showAlert(t(`signIn.register.${mistake.problem}`))
      fields[mistake.field].current?.focus()
      return
    }
    const logIn = { text: t('screens.RegisterScreen.content.loginAction'), onPress: openLogin }
    await run(() => handleRegister(navigation, form, logIn))
  }

  return (
    <AuthFrame
      testID="RegisterScreen"
      heading={t('screens.RegisterScreen.content.heading')}
      subHeading={t('screens.RegisterScreen.content.subHeading')}
      foot={
        <>
          <GoogleButton
            busy={withGoogle}
            disabled={busy}
            onPress={() => runGoogle(() => handleGoogleSignIn(navigation, { namesDevice: false }))}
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
        ref={fields.identifier}
        label={t('screens.LoginScreen.content.inputFields.mobileOrEmail.title')}
        value={form.identifier}
        onChangeText={(identifier) => setForm({ ...form, identifier })}
        keyboardType="email-address"
        autoComplete="username"
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => fields.password.current?.focus()}
      />
      <TextField
        ref={fields.password}
        secret
        label={t('screens.RegisterScreen.content.inputFields.password.title')}
        value={form.password}
        onChangeText={(password) => setForm({ ...form, password })}
        autoComplete="new-password"
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => fields.confirmation.current?.focus()}
      />
      <TextField
        ref={fields.confirmation}
        secret
        label={t('screens.RegisterScreen.content.inputFields.confirmPassword.title')}
        value={form.confirmation}
        onChangeText={(confirmation) => setForm({ ...form, confirmation })}
        autoComplete="new-password"
        returnKeyType="go"
        onSubmitEditing={register}
      />
      <FormButton
        label={t('screens.RegisterScreen.content.actionButton')}
        busy={busy}
        disabled={withGoogle}
        onPress={register}
      />
    </AuthFrame>
  )
}
