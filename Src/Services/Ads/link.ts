import { inLatinDigits } from '@/Core/digits'

const MAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/
const NUMBER = /^\+?[\d\s()-]{3,}$/
/** A name with a point in it, as every address on the web has. */
const HOST = /^https?:\/\/([^\s/?#@:.]+\.)+[^\s/?#@:.\d][^\s/?#@:.]*(:\d+)?([/?#]\S*)?$/i

/** What a person typed, as an address that phones can open; empty stays empty. */
export function normalizeLink(typed: string): string {
  const text = typed.trim()
  if (!text || /^(https?|mailto|tel):/i.test(text)) return text
  const number = inLatinDigits(text)
  if (NUMBER.test(number)) return `tel:${number.replace(/[^\d+]/g, '')}`
  return MAIL.test(text) ? `mailto:${text}` : `https://${text}`
}

/** Whether an address leads to a real host, mail address or number. */
export function isLink(address: string): boolean {
  const [scheme = '', ...rest] = address.split(':')
  const target = rest.join(':')
  if (/^mailto$/i.test(scheme)) return MAIL.test(target)
  return /^tel$/i.test(scheme) ? NUMBER.test(target) : HOST.test(address)
}
