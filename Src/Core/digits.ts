const BENGALI_ZERO = 0x09e6

export const inBengaliDigits = (text: string | number): string =>
  String(text).replace(/\d/g, (digit) => String.fromCharCode(BENGALI_ZERO + Number(digit)))

/** Bengali keyboards write their own digits, which count for nothing until they are turned. */
export const inLatinDigits = (text: string): string =>
  text.replace(/[০-৯]/g, (digit) => String(digit.charCodeAt(0) - BENGALI_ZERO))

/** Commas part groups as in "1,200" or "1,20,000"; a single one stands for the point. */
const AMOUNT = /^([1-9]\d{0,2}(?:,\d{2,3})*,\d{3}|\d+)(?:[.,](\d*))?$/

/** The sum that somebody typed; nothing when it is none. */
export function amountOf(typed = ''): number | undefined {
  const [isAmount, whole = '', part] = AMOUNT.exec(inLatinDigits(typed).replace(/\s/g, '')) ?? []
  return isAmount ? Number(`${whole.replaceAll(',', '')}.${part || 0}`) : undefined
}
