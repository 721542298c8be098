import { settings } from '@/Core/settings'

const SUFFIX = `@${settings.placeholderEmailDomain}`

/** The server requires an email address, even if the person signed up with a phone number. */
export const placeholderEmailForPhone = (phone: string): string =>
  `phone_${phone.replace(/[^0-9]/g, '')}${SUFFIX}`

/** The email address, or "" for a placeholder. */
export function emailUnlessPlaceholder(email?: string | null): string {
  const trimmed = email?.trim() ?? ''
  return trimmed.toLowerCase().endsWith(SUFFIX) ? '' : trimmed
}
