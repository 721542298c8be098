import type { Language } from './translator'

const BENGALI_ZERO = 0x09e6

/** Writes the digits of a text as the language does. */
export const inDigits = (text: string | number, language: Language): string =>
  language === 'bn'
    ? String(text).replace(/\d/g, (digit) => String.fromCharCode(BENGALI_ZERO + Number(digit)))
    : String(text)
