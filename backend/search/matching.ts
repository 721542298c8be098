/** A word. `\p{M}` keeps Bengali vowel signs with the letters that they belong to. */
const wordPattern = /[\p{L}\p{M}\p{N}]+/gu

const wordsOf = (text: string): string[] => text.toLowerCase().match(wordPattern) ?? []

/**
 * Returns a function that tells whether texts match the search term: each of its words must begin
 * a word of the texts, and each of its hashtags must occur in full.
 */
export function createMatcher(term: string): (...texts: (string | undefined)[]) => boolean {
  const tags = (term.match(/#[\p{L}\p{M}\p{N}_]+/gu) ?? []).map((tag) => tag.toLowerCase())
  const searchWords = wordsOf(term.replace(/#\S+/g, ''))
  return (...texts) => {
    const text = texts.filter(Boolean).join(' ').toLowerCase()
    const words = wordsOf(text)
    const hashtags = new Set(text.match(/#[\p{L}\p{M}\p{N}_]+/gu))
    return (
      searchWords.length + tags.length > 0 &&
      searchWords.every((prefix) => words.some((word) => word.startsWith(prefix))) &&
      tags.every((tag) => hashtags.has(tag))
    )
  }
}
