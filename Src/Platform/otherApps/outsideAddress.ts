/** What may be handed to other apps, or `null`. Some of these addresses are typed by advertisers. */
export function outsideAddress(address: string): string | null {
  const text = address.trim()
  if (/^https?:\/\/[^\s/]/i.test(text) || /^mailto:./i.test(text)) return text
  if (!/^tel:/i.test(text)) return null
  const number = text.slice('tel:'.length).replace(/[^\d+ -]/g, '')
  return /\d/.test(number) ? `tel:${number}` : null
}
