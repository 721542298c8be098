import { useRef, useState } from 'react'
import { StyleSheet, type TextInput, View } from 'react-native'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { parseIdentifier } from '@/Services/Auth/identifier'
import { AuthFrame } from '../components/AuthFrame'
import { FormButton } from '../components/FormButton'
import { GoogleButton } from '../components/GoogleButton'
import { handleGoogleSignIn } from '../components/handleGoogleSignIn'
import { SwitchLine } from '../components/SwitchLine'
import { TextLink } from '../components/TextLink'
import { handleLogin } from './handleLogin'

export function LoginScreen() {
  const { t } = useTranslation('authOnboardingStack')
  const navigation = useAppNavigation()
  const params = useRouteParams<'LoginScreen'>()
  const [identifier, setIdentifier] = useState(params?.identifier ?? '')
  const [password, setPassword] = useState('')
  const [googleBusy, runUnlessGoogleBusy] = useBusy()
  const passwordField = useRef<TextInput>(null)

  // If another screen returns here with a phone number or e-mail address, put it into the field.
  const [previousParams, setPreviousParams] = useState(params)
  if (params !== previousParams) {
    setPreviousParams(params)
    if (params?.identifier) {
      setIdentifier(params.identifier)
      setPassword('')
    }
  }

  const { busy, press, field } = useSubmit({
    validate: () => ({ identifier: !parseIdentifier(identifier) && t('signIn.invalidIdentifier') }),
    send: () => handleLogin(navigation, identifier, password),
    failureTitle: t('signIn.loginErrorTitle'),
  })
  return (
    <AuthFrame
      testID="LoginScreen"
      heading={t('screens.LoginScreen.content.heading')}
      subHeading={t('screens.LoginScreen.content.subHeading')}
      footer={
        <>
          <GoogleButton
            busy={googleBusy}
            disabled={busy}
            onPress={() => runUnlessGoogleBusy(() => handleGoogleSignIn(navigation))}
          />
          <SwitchLine
            question={t('screens.LoginScreen.content.registerTitle')}
            action={t('screens.LoginScreen.content.registerAction')}
            onPress={() => navigation.navigate('RegisterScreen')}
          />
        </>
      }
    >
      {params?.message ? <Notice text={params.message} /> : null}
      <TextField
        label={t('screens.LoginScreen.content.inputFields.mobileOrEmail.title')}
        {...field('identifier')}
        value={identifier}
        onChangeText={setIdentifier}
        keyboardType="email-address"
        autoComplete="username"
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => passwordField.current?.focus()}
      />
      <TextField
        ref={passwordField}
        secret
        label={t('screens.LoginScreen.content.inputFields.password.title')}
        value={password}
        onChangeText={setPassword}
        autoComplete="current-password"
        returnKeyType="go"
        onSubmitEditing={press}
      />
      <FormButton
        label={t('screens.LoginScreen.content.actionButton')}
        busy={busy}
        disabled={googleBusy}
        onPress={press}
      />
      <TextLink
        label={t('signIn.forgotPassword')}
        onPress={() => navigation.navigate('ForgotPasswordScreen')}
      />
    </AuthFrame>
  )
}

/** Tells the person why they were sent to this screen. */
function Notice({ text }: { text: string }) {
  const palette = useDravikTheme()
  return (
    <View style={[styles.notice, { backgroundColor: `${palette.primary}1A` }]}>
      <CommonTypography variant="semiRegular" color="text1" textStyle={{ lineHeight: 20 }}>
        {text}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  notice: { padding: 14, borderRadius: 14 },
})
