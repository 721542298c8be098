export interface Span {
  kind: 'plain' | 'link' | 'hashtag'
  text: string
  /** The full URL of a link, even if its `text` is shortened. */
  address?: string
}

// Hashtags can have letters of all scripts, with combining marks and joiners: many are Bengali.
const ADDRESS_OR_HASHTAG = /https?:\/\/[^\s.,;:!?।…'"”’»)]\S*|#[\p{L}\p{M}\p{N}_\u200C\u200D]+/gu

const ENDS = '.,;:!?।…\'"”’»'

/** Removes the sentence's punctuation from the end of a URL, as in "shop.example/rice।". */
function withoutEnd(address: string): string {
  const ends = address.includes('(') ? ENDS : `${ENDS})`
  let length = address.length
  while (ends.includes(address.charAt(length - 1))) length -= 1
  return address.slice(0, length)
}

/** Splits a text into URLs, hashtags and the plain text between them. */
export function linkSpans(text: string): Span[] {
  const spans: Span[] = []
  let end = 0
  for (const { 0: match, index } of text.matchAll(ADDRESS_OR_HASHTAG)) {
    const found = match.startsWith('#') ? match : withoutEnd(match)
    if (index > end) spans.push({ kind: 'plain', text: text.slice(end, index) })
    spans.push(
      found.startsWith('#')
        ? { kind: 'hashtag', text: found }
        : { kind: 'link', text: found, address: found },
    )
    end = index + found.length
  }
  if (end < text.length) spans.push({ kind: 'plain', text: text.slice(end) })
  return spans
}

const MOST_SPANS = 400

/** Makes everything after 400 spans plain text: thousands of links take minutes to render. */
export function fewSpans(spans: Span[]): Span[] {
  if (spans.length <= MOST_SPANS) return spans
  const rest = spans.slice(MOST_SPANS).map(({ text }) => text)
  return [...spans.slice(0, MOST_SPANS), { kind: 'plain', text: rest.join('') }]
}

/** Cuts the spans to at most `length` characters. A link that is cut still opens its full URL. */
export function firstSpans(spans: Span[], length: number): Span[] {
  const first: Span[] = []
  let left = length
  for (const span of spans) {
    const cut = firstCharacters(span.text, left)
    const text =
      span.kind === 'link' ? withoutHalfHost(cut, span.text) : withoutHalfWord(cut, span.text)
    if (text) first.push({ ...span, text })
    left -= span.text.length
    if (left <= 0) break
  }
  const last = first.at(-1)
  if (last) last.text = last.text.trimEnd()
  return first
}

// A text must not be cut before a vowel sign, a joiner, a skin tone or the second half of a
// surrogate pair, nor after a joiner or the Bengali sign that joins consonants.
const CONTINUES = /^[\p{M}\p{Emoji_Modifier}\u200C-\u200D\uDC00-\uDFFF]/u
const GOES_ON = /[\u200D\u09CD]$/
const FLAG_LETTER = /\p{Regional_Indicator}/u

function firstCharacters(text: string, length: number): string {
  let end = Math.min(length, text.length)
  while (end > 0 && end < text.length && isInsideCharacter(text, end)) end -= 1
  return text.slice(0, end)
}

const HOST = /^https?:\/\/([^/?#\\]*)/
const DIRECTIONS = /[\u200E\u200F\u202A-\u202E\u2066-\u2069]/g

/** The host that a URL opens. The part before an "@" is only a user name, and may fake a host. */
export const hostOf = (address: string): string =>
  HOST.exec(address)?.[1]?.split('@').pop()?.replace(DIRECTIONS, '') ?? ''

/** Drops a link that was cut within its host: people have to see where a link leads. */
const withoutHalfHost = (cut: string, link: string): string =>
  cut.length >= (HOST.exec(link)?.[0].length ?? 0) ? cut : ''

/** Drops a word that was cut, unless it is the only one or very long: some text has to remain. */
function withoutHalfWord(cut: string, text: string): string {
  const isBetweenWords = /^(\s|$)/.test(text.slice(cut.length))
  return isBetweenWords ? cut : cut.replace(/(\s)\S{1,30}$/, '$1')
}

function isInsideCharacter(text: string, at: number): boolean {
  return (
    CONTINUES.test(text.slice(at)) ||
    GOES_ON.test(text.slice(0, at)) ||
    (FLAG_LETTER.test(text.slice(at, at + 2)) && FLAG_LETTER.test(text.slice(at - 2, at)))
  )
}
