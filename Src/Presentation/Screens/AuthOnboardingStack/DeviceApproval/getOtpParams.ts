import type { ProfileSetupParams, RouteParams } from '@/Core/Navigation/routes'
import type { SignInRequest } from '@/Core/types'
import { getCleanPhone } from '@/Services/Auth/identifier'

/** Parameters to confirm a sign-in by code; null without an e-mail address or phone number. */
export function getOtpParams(
  { payload }: SignInRequest,
  profile: ProfileSetupParams = {},
): RouteParams['VerifyOtpScreen'] | null {
  const password = payload.password || profile.password || ''
  const email = payload.email?.trim() || profile.email?.trim()
  if (email) return { password, email, authFlow: 'login' }
  const rawPhone = [payload.phoneNumber, payload.phone, profile.phone].find((text) => text?.trim())
  const phone = rawPhone && (getCleanPhone(rawPhone) ?? rawPhone.trim())
  return phone ? { password, phone, authFlow: 'login' } : null
}
