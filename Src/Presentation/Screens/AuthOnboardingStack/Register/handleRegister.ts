import type { AppNavigation } from '@/Core/Navigation/routes'
import { extractApiErrorMessage, RequestError, sanitizeApiErrorMessage } from '@/Core/Network'
import { type AlertButton, showAlert } from '@/Platform/alert'
import { platformLook } from '@/Platform/look'
import { completeSession } from '@/Services/Auth/completeSession'
import { readIdentifier } from '@/Services/Auth/identifier'
import { checkSignUp } from '@/Services/Auth/signUp'

export interface RegisterForm {
  identifier: string
  password: string
  confirmation: string
}

/** What keeps the form from being sent, and the field to go back to. */
export function findMistake(
  form: RegisterForm,
): { field: keyof RegisterForm; title: string } | null {
  const { identifier, password, confirmation } = form
  if (!identifier) return { field: 'identifier', title: 'Please enter a mobile number or email' }
  if (!password) return { field: 'password', title: 'Enter a password' }
  if (!confirmation) return { field: 'confirmation', title: 'Enter confirm password' }
  if (password !== confirmation) return { field: 'confirmation', title: 'Password does not match!' }
  if (!readIdentifier(identifier)) {
    return { field: 'identifier', title: 'Invalid email or phone number' }
  }
  return null
}

export async function handleRegister(
  navigation: AppNavigation,
  { identifier: typed, password }: RegisterForm,
  logIn: AlertButton,
): Promise<void> {
  const identifier = readIdentifier(typed)
  if (!identifier) return
  const profile =
    'email' in identifier
      ? { password, email: identifier.email }
      : { password, phone: identifier.phoneNumber }
  try {
    const { exists, needsCode, message, reply } = await checkSignUp(identifier, password)
    if (exists) {
      const { ok } = platformLook().words
      void showAlert(exists, undefined, [{ text: ok, style: 'cancel' }, logIn])
    } else if (needsCode) {
      navigation.navigate('VerifyOtpScreen', { ...profile, useSignupV2: true })
    } else if (!(await completeSession(reply, 'registration', profile))) {
      const title = 'Unable to continue registration. Please try again.'
      void showAlert(sanitizeApiErrorMessage(message, title))
    }
  } catch (failure) {
    const isTooOften = failure instanceof RequestError && failure.statusCode === 429
    void showAlert(isTooOften ? 'Notice' : 'Error', extractApiErrorMessage(failure))
  }
}
