// Combining marks after the eighth in a row. Real words have up to five; thousands freeze the app.
const LONG_MARK_RUN = /(\p{M}{8})\p{M}+/gu

/** Shortens long runs of combining marks, which take too long to render. */
export const limitMarks = (text: string): string =>
  text.length > 8 ? text.replace(LONG_MARK_RUN, '$1') : text

/** Cuts the text to at most `maxLength` characters, but never within a surrogate pair. */
export const truncate = (text: string, maxLength: number): string =>
  text.slice(0, maxLength).replace(/[\uD800-\uDBFF]$/, '')

/** Cuts a text that is longer than `maxLength` characters and adds "…". */
export function truncateWithEllipsis(text: string, maxLength: number): string {
  if (text.length <= maxLength) return text
  const start = limitMarks(text.slice(0, 4 * maxLength))
  return start.length <= maxLength ? start : `${truncate(start, maxLength)}…`
}

/** Quotes a user's text, shortened and on one line, so that it cannot pass for the app's own. */
export const quoted = (name: string): string =>
  `“${truncateWithEllipsis(name.replace(/[\s“”]+/g, ' ').trim(), 40)}”`
