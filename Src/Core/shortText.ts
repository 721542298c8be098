// Combining marks after the eighth in a row. Real words have up to five; thousands freeze the app.
const SIGNS = /(\p{M}{8})\p{M}+/gu

/** Shortens long runs of combining marks, which take too long to render. */
export const withoutPiles = (text: string): string =>
  text.length > 8 ? text.replace(SIGNS, '$1') : text

/** Cuts the text to at most `most` characters, but never within a surrogate pair. */
export const cutAt = (text: string, most: number): string =>
  text.slice(0, most).replace(/[\uD800-\uDBFF]$/, '')

/** Cuts a text that is longer than `most` characters and adds "…". */
export function shortText(text: string, most: number): string {
  if (text.length <= most) return text
  const start = withoutPiles(text.slice(0, 4 * most))
  return start.length <= most ? start : `${cutAt(start, most)}…`
}

/** Quotes a user's text, shortened and on one line, so that it cannot pass for the app's own. */
export const quoted = (name: string): string =>
  `“${shortText(name.replace(/[\s“”]+/g, ' ').trim(), 40)}”`
