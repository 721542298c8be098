import { makeOnce } from '@/Services/makeOnce'
import type { WithdrawalRequest } from './records'
import { createWalletWithdrawal, getMyWithdrawals, type WithdrawalWish } from './wallet'

const NEWEST = 20

/** Asks for payouts, each once, whatever happens to the answer. */
export const withdrawalAsker = () =>
  makeOnce<WithdrawalWish, WithdrawalRequest>({
    list: async () => (await getMyWithdrawals({ limit: NEWEST })).rows,
    keyOf: ({ id }) => id,
    matches: ({ amount }, wish) => amount === wish.amount,
    make: createWalletWithdrawal,
  })
