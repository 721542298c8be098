import { inLatinDigits } from '@/Core/digits'
import type { Span } from './linkSpans'

// Mobile numbers of Bangladesh, and others with a country code. Must not match dates and amounts.
const MOBILE = /(?:\+?88[ -]?)?01[3-9](?:[ -]?\d){8}/.source
const ABROAD = /\+\d(?:[ -]?\d){7,13}/.source
const LETTERS = /[\w.+-]{1,64}@[\w-]{1,63}(?:\.[\w-]{1,63}){1,5}/.source
const CONTACT = new RegExp(`${LETTERS}|(?<![\\d+])(?:${MOBILE}|${ABROAD})(?!\\d)`, 'g')

/** Turns phone numbers and e-mail addresses in plain spans into links. */
export const withContacts = (spans: Span[]): Span[] =>
  spans.flatMap((span) => (span.kind === 'plain' ? contactSpans(span.text) : span))

function contactSpans(text: string): Span[] {
  const spans: Span[] = []
  let end = 0
  // `inLatinDigits` keeps the length of the text, so positions are valid in both.
  for (const { 0: found, index } of inLatinDigits(text).matchAll(CONTACT)) {
    if (index > end) spans.push({ kind: 'plain', text: text.slice(end, index) })
    end = index + found.length
    const address = `${found.includes('@') ? 'mailto' : 'tel'}:${found}`
    spans.push({ kind: 'link', text: text.slice(index, end), address })
  }
  if (end < text.length) spans.push({ kind: 'plain', text: text.slice(end) })
  return spans
}
