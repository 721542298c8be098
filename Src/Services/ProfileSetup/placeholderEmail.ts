import { settings } from '@/Core/settings'

const END = `@${settings.placeholderEmailDomain}`

/** The server wants an address of everybody, also of those who signed up with a number. */
export const placeholderEmailForPhone = (phone: string): string =>
  `phone_${phone.replace(/[^0-9]/g, '')}${END}`

/** The address when the person can be written to there, else "". */
export function realEmail(email?: string | null): string {
  const address = email?.trim() ?? ''
  return address.toLowerCase().endsWith(END) ? '' : address
}
