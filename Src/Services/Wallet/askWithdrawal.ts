import { onSignOut } from '@/Core/Session/sessionTasks'
import { makeOnce } from '@/Services/makeOnce'
import type { WithdrawalRequest } from './records'
import { createWalletWithdrawal, getMyWithdrawals, type WithdrawalWish } from './wallet'

const NEWEST = 20

/** Outlives the screen: whoever comes back to it after an unclear end asks for nothing twice. */
let before: readonly (string | number)[] | undefined

onSignOut('clear', () => {
  before = undefined
})

/** Asks for a payout, once, whatever happens to the answer. */
export const askWithdrawal = makeOnce<WithdrawalWish, WithdrawalRequest>({
  list: async () => (await getMyWithdrawals({ limit: NEWEST })).rows,
  keyOf: ({ id }) => id,
  matches: ({ amount }, wish) => amount === wish.amount,
  make: createWalletWithdrawal,
  memory: {
    read: () => before,
    write: (keys) => {
      before = keys
    },
  },
})
