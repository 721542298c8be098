const BENGALI_ZERO = 0x09e6

export const inBengaliDigits = (text: string | number): string =>
  String(text).replace(/\d/g, (digit) => String.fromCharCode(BENGALI_ZERO + Number(digit)))
