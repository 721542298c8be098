import { toLatinDigits } from '@/Core/digits'
import type { Span } from './linkSpans'

// Mobile numbers of Bangladesh, and others with a country code. Must not match dates and amounts.
const MOBILE = /(?:\+?88[ -]?)?01[3-9](?:[ -]?\d){8}/.source
const INTERNATIONAL = /\+\d(?:[ -]?\d){7,13}/.source
const EMAIL = /[\w.+-]{1,64}@[\w-]{1,63}(?:\.[\w-]{1,63}){1,5}/.source
const CONTACT = new RegExp(`${EMAIL}|(?<![\\d+])(?:${MOBILE}|${INTERNATIONAL})(?!\\d)`, 'g')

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
