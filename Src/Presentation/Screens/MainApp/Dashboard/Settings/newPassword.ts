import { isUsablePassword } from '@/Services/Auth/password'

export interface PasswordForm {
  current: string
  next: string
  again: string
}

type PasswordProblem =
  'currentPasswordRequired' | 'weakPassword' | 'chooseNewPassword' | 'passwordMismatch'

/** The first problem of the form; `undefined` if the new password can be sent. */
export function passwordProblem({
  current,
  next,
  again,
}: PasswordForm): PasswordProblem | undefined {
  if (!current) return 'currentPasswordRequired'
  if (!isUsablePassword(next)) return 'weakPassword'
  if (next === current) return 'chooseNewPassword'
  return next === again ? undefined : 'passwordMismatch'
}
