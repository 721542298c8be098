import { toLatinDigits } from '@/Core/digits'

const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/
const PHONE_NUMBER = /^\+?[\d\s()-]{3,}$/
/** A web URL with a public host name: one with a dot, and not an IP address. */
const WEB_URL = /^https?:\/\/([^\s/?#@:.]+\.)+[^\s/?#@:.\d][^\s/?#@:.]*(:\d+)?([/?#]\S*)?$/i

/** Adds the missing scheme to a typed link, email address or phone number. Empty stays empty. */
export function normalizeLink(input: string): string {
  const text = input.trim()
  if (!text || /^(https?|mailto|tel):/i.test(text)) return text
  const latinText = toLatinDigits(text)
  if (PHONE_NUMBER.test(latinText)) return `tel:${latinText.replace(/[^\d+]/g, '')}`
  return EMAIL.test(text) ? `mailto:${text}` : `https://${text}`
}

/** Whether a URL has a valid host, email address or phone number. */
export function isValidLink(url: string): boolean {
  const [scheme = '', ...rest] = url.split(':')
  const target = rest.join(':')
  if (/^mailto$/i.test(scheme)) return EMAIL.test(target)
  return /^tel$/i.test(scheme) ? PHONE_NUMBER.test(target) : WEB_URL.test(url)
}
