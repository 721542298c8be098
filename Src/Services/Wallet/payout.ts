import { amountOf } from '@/Core/digits'

/** What a payout of the typed sum takes. Payouts are whole dollars; what is kept of them no call tells. */
export const payoutOf = (typed: string): number => Math.floor(amountOf(typed) ?? 0)
