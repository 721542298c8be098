/** Hides the digits in the middle. People still recognise their own address or number. */
export function maskDigits(text: string): string {
  if (text.length < 6) return text
  return text.slice(0, 2) + text.slice(2, -2).replace(/\d/g, '*') + text.slice(-2)
}

/** For password resets, which anybody can request: hides letters of an e-mail address too. */
export function maskIdentifier(text: string, isEmail: boolean): string {
  if (isEmail) {
    const atIndex = text.lastIndexOf('@')
    return atIndex < 2 ? text : `${text.slice(0, 2)}***${text.slice(atIndex)}`
  }
  return text.length < 8 ? text : text.slice(0, 5) + '*'.repeat(text.length - 8) + text.slice(-3)
}
