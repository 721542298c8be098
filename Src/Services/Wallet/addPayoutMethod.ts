import { idempotentCreate } from '@/Services/idempotentCreate'
import type { NewPayoutMethod, PayoutMethod } from './records'
import { addWalletPayoutMethod, fetchWalletOverview } from './wallet'

/** Adds an account to which earnings can be paid, once, also when it arrives late. */
export const addPayoutMethod = idempotentCreate<NewPayoutMethod, PayoutMethod>({
  list: async () => (await fetchWalletOverview({ limit: 1 })).methods,
  keyOf: ({ id }) => id,
  // One number can serve several kinds.
  matches: ({ type, accountNumber }, wish) =>
    type === wish.type && accountNumber === wish.accountNumber,
  async make(wish) {
    await addWalletPayoutMethod(wish)
    return undefined
  },
})
