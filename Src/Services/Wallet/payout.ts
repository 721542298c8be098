import { amountOf } from '@/Core/digits'

/** What the service keeps of a payout, in per cent. No call tells it. */
export const PAYOUT_FEE = 2

/** What a payout of the typed sum takes and brings, in dollars. Payouts are whole dollars. */
export function payoutOf(typed: string): { amount: number; fee: number; net: number } {
  const amount = Math.floor(amountOf(typed) ?? 0)
  // A hundredth of a dollar is a cent, so nothing has to be rounded.
  const feeInCents = amount * PAYOUT_FEE
  return { amount, fee: feeInCents / 100, net: (amount * 100 - feeInCents) / 100 }
}
