/** Where an address belongs: "https://pay.example:8443". Empty for anything but the web. */
export function originOf(address: string): string {
  return /^https?:\/\/[^/?#\\]+/i.exec(address)?.[0].toLowerCase() ?? ''
}
