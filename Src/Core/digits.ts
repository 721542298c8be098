const BENGALI_ZERO = 0x09e6

export const inBengaliDigits = (text: string | number): string =>
  String(text).replace(/\d/g, (digit) => String.fromCharCode(BENGALI_ZERO + Number(digit)))

/** Bengali keyboards write their own digits, which count for nothing until they are turned. */
export const inLatinDigits = (text: string): string =>
  text.replace(/[০-৯]/g, (digit) => String(digit.charCodeAt(0) - BENGALI_ZERO))
