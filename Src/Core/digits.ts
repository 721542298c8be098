const BENGALI_ZERO = 0x09e6

export const toBengaliDigits = (text: string | number): string =>
  String(text).replace(/\d/g, (digit) => String.fromCharCode(BENGALI_ZERO + Number(digit)))

/** Converts the digits of Bengali keyboards, which `Number` and `\d` do not recognise. */
export const toLatinDigits = (text: string): string =>
  text.replace(/[০-৯]/g, (digit) => String(digit.charCodeAt(0) - BENGALI_ZERO))

/** Commas group thousands ("1,200", "1,20,000"). Any other comma is the decimal point ("1,5"). */
const AMOUNT = /^([1-9]\d{0,2}(?:,\d{2,3})*,\d{3}|\d+)(?:[.,](\d*))?$/

/** Parses a typed amount of money; `undefined` for anything else, also for "-5" or "1e3". */
export function parseAmount(input = ''): number | undefined {
  const [isAmount, integerPart = '', decimals] =
    AMOUNT.exec(toLatinDigits(input).replace(/\s/g, '')) ?? []
  return isAmount ? Number(`${integerPart.replaceAll(',', '')}.${decimals || 0}`) : undefined
}
