import type { AppNavigation } from '@/Core/Navigation/routes'
import { extractApiErrorMessage, RequestError, sanitizeApiErrorMessage } from '@/Core/Network'
import { type AlertButton, showAlert } from '@/Platform/dialogs/alert'
import { platformLook } from '@/Platform/frame/look'
import type { signIn as texts } from '@/Presentation/Translations/en/signIn'
import { translator } from '@/Presentation/Translations/translator'
import { completeAuthSession } from '@/Services/Auth/completeAuthSession'
import { profileParams, readIdentifier } from '@/Services/Auth/identifier'
import { checkSignUp } from '@/Services/Auth/signUp'

export interface RegisterForm {
  identifier: string
  password: string
  confirmation: string
}

/** What keeps the form from being sent, and the field to go back to. */
export function findMistake(
  form: RegisterForm,
): { field: keyof RegisterForm; problem: keyof typeof texts.register } | null {
  const { identifier, password, confirmation } = form
  if (!identifier) return { field: 'identifier', problem: 'noIdentifier' }
  if (!password.trim()) return { field: 'password', problem: 'noPassword' }
  if (!confirmation) return { field: 'confirmation', problem: 'noConfirmation' }
  if (password !== confirmation) return { field: 'confirmation', problem: 'passwordsDiffer' }
  if (!readIdentifier(identifier)) {
    return { field: 'identifier', problem: 'invalidIdentifier' }
  }
  return null
}

export async function handleRegister(
  navigation: AppNavigation,
  { identifier: typed, password }: RegisterForm,
  logIn: AlertButton,
): Promise<void> {
  const t = translator.texts('authOnboardingStack')
  const identifier = readIdentifier(typed)
  if (!identifier) return
  const profile = profileParams(identifier, password)
  try {
    const { exists, needsCode, message, reply } = await checkSignUp(identifier, password)
    if (exists) {
      const { ok } = platformLook().words
      const text = sanitizeApiErrorMessage(message, t('signIn.register.accountExists'))
      void showAlert(text, undefined, [{ text: ok, style: 'cancel' }, logIn])
    } else if (needsCode) {
      navigation.navigate('VerifyOtpScreen', { ...profile, useSignupV2: true })
    } else if (!(await completeAuthSession(reply, 'registration', profile))) {
      void showAlert(sanitizeApiErrorMessage(message, t('signIn.register.failed')))
    }
  } catch (failure) {
    const isTooOften = failure instanceof RequestError && failure.statusCode === 429
    const title = t(isTooOften ? 'signIn.register.tooOftenTitle' : 'signIn.errorTitle')
    void showAlert(title, extractApiErrorMessage(failure))
  }
}
