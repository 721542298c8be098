import { parseAmount } from '@/Core/digits'

/** The typed amount, rounded down to whole dollars. The fee is unknown and not deducted. */
export const parsePayoutAmount = (typed: string): number => Math.floor(parseAmount(typed) ?? 0)
