import type { AppNavigation } from '@/Core/Navigation/routes'
import { extractApiErrorMessage, isRateLimited, sanitizeApiErrorMessage } from '@/Core/Network'
import { type AlertButton, showAlert } from '@/Platform/dialogs/alert'
import { platformTheme } from '@/Platform/look/look'
import { translator } from '@/Presentation/Translations/translator'
import { completeAuthSession } from '@/Services/Auth/completeAuthSession'
import { parseIdentifier, profileParams } from '@/Services/Auth/identifier'
import { startSignUp } from '@/Services/Auth/signUp'

export interface RegisterForm {
  identifier: string
  password: string
  confirmation: string
}

/** The key of the error text for each field that is missing or wrong, `false` for the others. */
export const findMistakes = ({ identifier, password, confirmation }: RegisterForm) => ({
  identifier: identifier
    ? !parseIdentifier(identifier) && ('invalidIdentifier' as const)
    : ('noIdentifier' as const),
  password: !password && ('noPassword' as const),
  confirmation: confirmation
    ? password !== confirmation && ('passwordsDiffer' as const)
    : ('noConfirmation' as const),
})

export async function handleRegister(
  navigation: AppNavigation,
  { identifier: input, password }: RegisterForm,
  loginButton: AlertButton,
): Promise<void> {
  const t = translator.getT('authOnboardingStack')
  const identifier = parseIdentifier(input)
  if (!identifier) return
  const profile = profileParams(identifier, password)
  try {
    const { exists, needsCode, message, response } = await startSignUp(identifier, password)
    if (exists) {
      const { ok } = platformTheme().words
      const text = sanitizeApiErrorMessage(message, t('signIn.register.accountExists'))
      void showAlert(text, undefined, [{ text: ok, style: 'cancel' }, loginButton])
    } else if (needsCode) {
      navigation.navigate('VerifyOtpScreen', { ...profile, useSignupV2: true })
    } else if (!(await completeAuthSession(response, 'registration', profile))) {
      void showAlert(sanitizeApiErrorMessage(message, t('signIn.register.failed')))
    }
  } catch (failure) {
    const title = t(isRateLimited(failure) ? 'signIn.register.tooOftenTitle' : 'signIn.errorTitle')
    void showAlert(title, extractApiErrorMessage(failure))
  }
}
