import { idempotentCreate } from '@/Services/idempotentCreate'
import type { NewPayoutMethod, PayoutMethod } from './records'
import { addWalletPayoutMethod, fetchWalletOverview } from './wallet'

/** Adds an account for payouts. A retry adds no duplicate, unless the app was closed meanwhile. */
export const addPayoutMethod = idempotentCreate<NewPayoutMethod, PayoutMethod>({
  list: async () => (await fetchWalletOverview({ limit: 1 })).methods,
  keyOf: ({ id }) => id,
  // Compare the type too: one phone number can have accounts with several payment services.
  matches: ({ type, accountNumber }, newMethod) =>
    type === newMethod.type && accountNumber === newMethod.accountNumber,
  async create(newMethod) {
    await addWalletPayoutMethod(newMethod)
    return undefined
  },
})
