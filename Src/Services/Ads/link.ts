import { inLatinDigits } from '@/Core/digits'

const MAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/
const NUMBER = /^\+?[\d\s()-]{3,}$/
/** A web URL with a public host name: one with a dot, and not an IP address. */
const HOST = /^https?:\/\/([^\s/?#@:.]+\.)+[^\s/?#@:.\d][^\s/?#@:.]*(:\d+)?([/?#]\S*)?$/i

/** Adds the missing scheme to a typed link, email address or phone number. Empty stays empty. */
export function normalizeLink(input: string): string {
  const text = input.trim()
  if (!text || /^(https?|mailto|tel):/i.test(text)) return text
  const number = inLatinDigits(text)
  if (NUMBER.test(number)) return `tel:${number.replace(/[^\d+]/g, '')}`
  return MAIL.test(text) ? `mailto:${text}` : `https://${text}`
}

/** Whether a URL has a valid host, email address or phone number. */
export function isLink(url: string): boolean {
  const [scheme = '', ...rest] = url.split(':')
  const target = rest.join(':')
  if (/^mailto$/i.test(scheme)) return MAIL.test(target)
  return /^tel$/i.test(scheme) ? NUMBER.test(target) : HOST.test(url)
}
