/** Enough to know one's own address or number again: only digits in the middle are hidden. */
export function maskDigits(text: string): string {
  if (text.length < 6) return text
  return text.slice(0, 2) + text.slice(2, -2).replace(/\d/g, '*') + text.slice(-2)
}

/** For a forgotten password, where anybody may have typed the address. */
export function maskIdentifier(text: string, isEmail: boolean): string {
  if (isEmail) {
    const at = text.lastIndexOf('@')
    return at < 2 ? text : `${text.slice(0, 2)}***${text.slice(at)}`
  }
  return text.length < 8 ? text : text.slice(0, 5) + '*'.repeat(text.length - 8) + text.slice(-3)
}
