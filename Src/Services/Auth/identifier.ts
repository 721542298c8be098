import { toLatinDigits } from '@/Core/digits'
import type { ProfileSetupParams } from '@/Core/Navigation/routes'

/** Identifies an account: by its email address or by its phone number. */
export type Identifier = { email: string } | { phoneNumber: string }

/** What the profile form is filled with after a sign-in or sign-up. */
export const profileParams = (identifier: Identifier, password: string): ProfileSetupParams =>
  'email' in identifier
    ? { password, email: identifier.email }
    : { password, phone: identifier.phoneNumber }

/** Each pattern captures a mobile number without its prefix; the country code is put before it. */
const MOBILE_PATTERNS: [digits: RegExp, country: string][] = [
  [/^(?:880|0)?(1[3-9]\d{8})$/, '+880'],
  [/^(?:966|0)?(5\d{8})$/, '+966'],
]

/** The international form of a mobile number of Bangladesh or Saudi Arabia. */
export function getCleanPhone(text: string): string | null {
  const digits = toLatinDigits(text).replace(/\D/g, '').replace(/^00/, '')
  for (const [pattern, countryCode] of MOBILE_PATTERNS) {
    const number = pattern.exec(digits)?.[1]
    if (number) return countryCode + number
  }
  return null
}

const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/

/** Parses the text of the field "mobile number or email"; `null` when it is neither. */
export function parseIdentifier(input: string): Identifier | null {
  const text = input.trim()
  if (EMAIL.test(text)) return { email: text }
  const phoneNumber = getCleanPhone(text)
  return phoneNumber ? { phoneNumber } : null
}
