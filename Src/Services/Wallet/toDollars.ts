/** The exchange rate for paying prices in taka from the wallet. The server does not send it. */
const TAKA_PER_DOLLAR = 100

/** Converts taka to dollars, and leaves dollars as they are; `undefined` for other currencies. */
export function toDollars(amount: number, currency: string): number | undefined {
  if (currency === 'USD') return amount
  // The two 100s round to cents; only `TAKA_PER_DOLLAR` is the exchange rate.
  return currency === 'BDT' ? Math.round((amount * 100) / TAKA_PER_DOLLAR) / 100 : undefined
}
