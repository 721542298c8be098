/** A word. `\p{M}` keeps Bengali vowel signs with the letters that they belong to. */
const wordPattern = /[\p{L}\p{M}\p{N}]+/gu

const wordsOf = (text: string): string[] => text.match(wordPattern) ?? []

/** Evens out capitals, invisible characters and letters such as "য়", which can be one or two. */
const normalizeText = (text: string): string =>
  text
    .normalize()
    .replace(/\p{Cf}/gu, '')
    .toLowerCase()

/**
 * Returns a function that tells whether texts match the search term: each of its words must begin
 * a word of the texts, and each of its hashtags must occur in full.
 */
export function createMatcher(searchTerm: string): (...texts: (string | undefined)[]) => boolean {
  const term = normalizeText(searchTerm)
  const tags: string[] = term.match(/#[\p{L}\p{M}\p{N}_]+/gu) ?? []
  const searchWords = wordsOf(term.replace(/#\S+/g, ''))
  return (...texts) => {
    const text = normalizeText(texts.filter(Boolean).join(' '))
    const words = wordsOf(text)
    const hashtags = new Set(text.match(/#[\p{L}\p{M}\p{N}_]+/gu))
    return (
      searchWords.length + tags.length > 0 &&
      searchWords.every((prefix) => words.some((word) => word.startsWith(prefix))) &&
      tags.every((tag) => hashtags.has(tag))
    )
  }
}
