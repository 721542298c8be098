/** Makes a link safe to open: some are entered by advertisers. `null`: it must not be opened. */
export function toSafeLink(url: string): string | null {
  const text = url.trim()
  if (/^https?:\/\/[^\s/\\]/i.test(text) || /^mailto:./i.test(text)) return text
  if (!/^tel:/i.test(text)) return null
  const number = text.slice('tel:'.length).replace(/[^\d+ -]/g, '')
  return /\d/.test(number) ? `tel:${number}` : null
}
