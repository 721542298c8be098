// The longest chains of signs that people write have some five; drawing thousands stops the app.
const SIGNS = /(\p{M}{8})\p{M}+/gu

/** A text that costs no more to draw than it looks. */
export const withoutPiles = (text: string): string =>
  text.length > 8 ? text.replace(SIGNS, '$1') : text

/** At most so many characters, and no half of an emoji at the end. */
export const cutAt = (text: string, most: number): string =>
  text.slice(0, most).replace(/[\uD800-\uDBFF]$/, '')

/** At most so many characters, for places that show a line or a few. */
export function shortText(text: string, most: number): string {
  if (text.length <= most) return text
  const start = withoutPiles(text.slice(0, 4 * most))
  return start.length <= most ? start : `${cutAt(start, most)}…`
}

/** What somebody else named, in quotes and on one line, so that it cannot pose as our own words. */
export const quoted = (name: string): string =>
  `“${shortText(name.replace(/[\s“”]+/g, ' ').trim(), 40)}”`
