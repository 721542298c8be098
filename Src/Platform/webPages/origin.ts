/** The origin of a URL, such as "https://pay.example:8443". Empty if it is not a web URL. */
export function originOf(url: string): string {
  return /^https?:\/\/[^/?#\\]+/i.exec(url)?.[0].toLowerCase() ?? ''
}
