export interface Span {
  kind: 'plain' | 'link' | 'hashtag'
  text: string
  /** The full URL of a link, even if its `text` is shortened. */
  url?: string
}

// Hashtags can have letters of all scripts, with combining marks and joiners: many are Bengali.
const URL_OR_HASHTAG =
  /https?:\/\/[^\s.,;:!?।…'"”’»*>\u200B\u200E)]\S*|#[\p{L}\p{M}\p{N}_\u200C\u200D]+/gu

// Other apps write "*https://…*" and "<https://…>", and copy invisible marks with a URL.
const PUNCTUATION = '.,;:!?।…\'"”’»*>\u200B\u200E'

/** Removes the sentence's punctuation from the end of a URL, as in "shop.example/rice।". */
function trimPunctuation(url: string): string {
  const punctuation = url.includes('(') ? PUNCTUATION : `${PUNCTUATION})`
  let length = url.length
  while (punctuation.includes(url.charAt(length - 1))) length -= 1
  return url.slice(0, length)
}

/** Splits a text into URLs, hashtags and the plain text between them. */
export function parseSpans(text: string): Span[] {
  const spans: Span[] = []
  let end = 0
  for (const { 0: match, index } of text.matchAll(URL_OR_HASHTAG)) {
    const trimmed = match.startsWith('#') ? match : trimPunctuation(match)
    if (index > end) spans.push({ kind: 'plain', text: text.slice(end, index) })
    spans.push(
      trimmed.startsWith('#')
        ? { kind: 'hashtag', text: trimmed }
        : { kind: 'link', text: trimmed, url: trimmed },
    )
    end = index + trimmed.length
  }
  if (end < text.length) spans.push({ kind: 'plain', text: text.slice(end) })
  return spans
}

const MAX_SPANS = 400

/** Makes everything after 400 spans plain text: thousands of links take minutes to render. */
export function limitSpans(spans: Span[]): Span[] {
  if (spans.length <= MAX_SPANS) return spans
  const rest = spans.slice(MAX_SPANS).map(({ text }) => text)
  return [...spans.slice(0, MAX_SPANS), { kind: 'plain', text: rest.join('') }]
}

/** Cuts the spans to at most `length` characters. A link that is cut still opens its full URL. */
export function truncateSpans(spans: Span[], length: number): Span[] {
  const truncated: Span[] = []
  let remaining = length
  for (const span of spans) {
    const cutText = truncateText(span.text, remaining)
    const text =
      span.kind === 'link' ? dropIfHostIsCut(cutText, span.text) : dropCutWord(cutText, span.text)
    if (text) truncated.push({ ...span, text })
    remaining -= span.text.length
    if (remaining <= 0) break
  }
  const last = truncated.at(-1)
  if (last) last.text = last.text.trimEnd()
  return truncated
}

// A text must not be cut before a vowel sign, a joiner, a skin tone or the second half of a
// surrogate pair, nor after a joiner or the Bengali sign that joins consonants.
const JOINS_PREVIOUS = /^[\p{M}\p{Emoji_Modifier}\u200C-\u200D\uDC00-\uDFFF]/u
const JOINS_NEXT = /[\u200D\u09CD]$/
const FLAG_LETTER = /\p{Regional_Indicator}/u

function truncateText(text: string, length: number): string {
  let end = Math.min(length, text.length)
  while (end > 0 && end < text.length && isInsideCharacter(text, end)) end -= 1
  return text.slice(0, end)
}

const HOST = /^https?:\/\/([^/?#\\]*)/
const DIRECTION_MARKS = /[\u200E\u200F\u202A-\u202E\u2066-\u2069]/g

/** The host that a URL opens. The part before an "@" is only a user name, and may fake a host. */
export const hostOf = (url: string): string =>
  HOST.exec(url)?.[1]?.split('@').pop()?.replace(DIRECTION_MARKS, '') ?? ''

/** Drops a link that was cut within its host: people have to see where a link leads. */
const dropIfHostIsCut = (cut: string, link: string): string =>
  cut.length >= (HOST.exec(link)?.[0].length ?? 0) ? cut : ''

/** Drops a word that was cut, unless it is the only one or very long: some text has to remain. */
function dropCutWord(cut: string, text: string): string {
  const isBetweenWords = /^(\s|$)/.test(text.slice(cut.length))
  return isBetweenWords ? cut : cut.replace(/(\s)\S{1,30}$/, '$1')
}

function isInsideCharacter(text: string, index: number): boolean {
  return (
    JOINS_PREVIOUS.test(text.slice(index)) ||
    JOINS_NEXT.test(text.slice(0, index)) ||
    (FLAG_LETTER.test(text.slice(index, index + 2)) &&
      FLAG_LETTER.test(text.slice(index - 2, index)))
  )
}
