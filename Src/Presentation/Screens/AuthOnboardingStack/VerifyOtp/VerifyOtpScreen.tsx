import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useTranslation } from '@/Presentation/Translations/translator'
import { getCleanPhone } from '@/Services/Auth/identifier'
import { CodeEntryFrame } from '../components/CodeEntryFrame'
import { CodeField } from '../components/CodeField'
import { FormButton } from '../components/FormButton'
import { maskDigits } from '../components/maskIdentifier'
import { ResendLink } from '../components/ResendLink'
import { TextLink } from '../components/TextLink'
import { useCodeEntry } from './useCodeEntry'

export function VerifyOtpScreen() {
  const { t } = useTranslation('authOnboardingStack')
  const navigation = useAppNavigation()
  const params = useRouteParams<'VerifyOtpScreen'>() ?? {}
  const { email, phone = '' } = params
  const {
    code,
    changeCode,
    codeField,
    passwordFieldProps,
    sentAt,
    busy,
    resendCode,
    handleOtpConfirm,
  } = useCodeEntry(params)
  return (
    <CodeEntryFrame
      testID="VerifyOtpScreen"
      sentTo={maskDigits(email || (getCleanPhone(phone) ?? phone))}
    >
      <CodeField
        ref={codeField}
        code={code}
        onChangeCode={changeCode}
        onSubmitEditing={handleOtpConfirm}
      />
      {passwordFieldProps && (
        <TextField
          {...passwordFieldProps}
          secret
          label={t('screens.LoginScreen.content.inputFields.password.title')}
          autoComplete="current-password"
          returnKeyType="go"
          onSubmitEditing={handleOtpConfirm}
        />
      )}
      <FormButton
        label={t('screens.SubmitOtpScreen.content.actionButton')}
        busy={busy}
        onPress={handleOtpConfirm}
      />
      <ResendLink sentAt={sentAt} onPress={resendCode} />
      <TextLink
        label={t('screens.SubmitOtpScreen.content.goBack')}
        onPress={() => navigation.goBack()}
      />
    </CodeEntryFrame>
  )
}
