/** Letters, their signs and digits: Bengali vowel signs belong to the letter before them. */
const word = /[\p{L}\p{M}\p{N}]+/gu

const wordsOf = (text: string): string[] => text.toLowerCase().match(word) ?? []

/** Whether a text answers a search: each sought word begins one of its own, in any order. */
export function matcher(term: string): (...texts: (string | undefined)[]) => boolean {
  const tags = (term.match(/#[\p{L}\p{M}\p{N}_]+/gu) ?? []).map((tag) => tag.toLowerCase())
  const sought = wordsOf(term.replace(/#\S+/g, ''))
  return (...texts) => {
    const text = texts.filter(Boolean).join(' ').toLowerCase()
    const words = wordsOf(text)
    const hashtags = new Set(text.match(/#[\p{L}\p{M}\p{N}_]+/gu))
    return (
      sought.length + tags.length > 0 &&
      sought.every((start) => words.some((own) => own.startsWith(start))) &&
      tags.every((tag) => hashtags.has(tag))
    )
  }
}
