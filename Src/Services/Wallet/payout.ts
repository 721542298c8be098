import { amountOf } from '@/Core/digits'

/** The typed amount, rounded down to whole dollars. The fee is unknown and not deducted. */
export const payoutOf = (typed: string): number => Math.floor(amountOf(typed) ?? 0)
