/** The origin of a URL, such as "https://pay.example:8443". Empty if it is not a web URL. */
export function originOf(address: string): string {
  return /^https?:\/\/[^/?#\\]+/i.exec(address)?.[0].toLowerCase() ?? ''
}
