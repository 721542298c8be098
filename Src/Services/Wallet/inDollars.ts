/** What prices in taka take from a wallet, which holds dollars. No call tells it. */
const TAKA_PER_DOLLAR = 100

/** To the cent; nothing for currencies whose price in dollars nobody knows here. */
export function inDollars(amount: number, currency: string): number | undefined {
  if (currency === 'USD') return amount
  // A hundredth of a dollar is a cent.
  return currency === 'BDT' ? Math.round((amount * 100) / TAKA_PER_DOLLAR) / 100 : undefined
}
