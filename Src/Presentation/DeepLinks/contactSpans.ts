import { toLatinDigits } from '@/Core/digits'
import type { Span } from './linkSpans'

// Other apps put special blanks and hyphens into the phone numbers that people copy.
const HYPHENS = '\\-\\u2010-\\u2013'
const GAP = `[ \\u00A0${HYPHENS}]`

// None of these must match dates, times, amounts or lists of numbers.
const MOBILE = `(?:(?:\\+?88${GAP}?)?0|\\+?880${GAP})1[3-9](?:${GAP}{0,3}\\d){8}`
// After 12 digits, a blank ends the number: the time to call may follow.
const INTERNATIONAL = `\\+\\d(?:${GAP}?\\d){7,11}\\d{0,2}`
// Without blanks, and with a hyphen only after the area code.
const LANDLINE = `(?<!\\w|\\d[.${HYPHENS}])0[2-9](?:\\d{7,9}|\\d{0,3}[${HYPHENS}]\\d{5,9})`
const PHONE = `(?<![\\d+])(?:${MOBILE}|${INTERNATIONAL}|${LANDLINE})(?!\\d)`
const EMAIL = /[\w.+-]{1,64}@[\w-]{1,63}(?:\.[\w-]{1,63}){1,5}/.source
const CONTACT = new RegExp(`${EMAIL}|${PHONE}`, 'g')

/** Turns phone numbers and e-mail addresses in plain spans into links. */
export const linkContacts = (spans: Span[]): Span[] =>
  spans.flatMap((span) => (span.kind === 'plain' ? splitContacts(span.text) : span))

function splitContacts(text: string): Span[] {
  const spans: Span[] = []
  let end = 0
  // `toLatinDigits` keeps the length of the text, so positions are valid in both.
  for (const { 0: match, index } of toLatinDigits(text).matchAll(CONTACT)) {
    if (index > end) spans.push({ kind: 'plain', text: text.slice(end, index) })
    end = index + match.length
    const url = `${match.includes('@') ? 'mailto' : 'tel'}:${match}`
    spans.push({ kind: 'link', text: text.slice(index, end), url })
  }
  if (end < text.length) spans.push({ kind: 'plain', text: text.slice(end) })
  return spans
}
