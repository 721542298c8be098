/*
 * Puts the wallet's API together: it answers the overview and the transaction history here and
 * lets the other modules add their routes to the same server. Both answers pick the wallet with
 * `readWalletOwner`, so a sent `pageId` leads to the page's wallet in either.
 */
import type { ApiServer } from '../frame/apiServer'
import { registerBadgeRoutes } from './badge'
import { getMonetization, registerEarningsRoutes } from './earnings'
import {
  balancesOf,
  readWalletOwner,
  type Transaction,
  toDollars,
  transactionRef,
  walletsOf,
} from './ledger'
import { registerPaymentRoutes } from './payments'
import { registerRechargeRoutes } from './recharges'
import { registerWithdrawalRoutes, serializeMethods } from './withdrawals'

/**
 * The sign becomes `direction`: -250 cents turn into a DEBIT of 2.5 dollars. `owner` is taken out
 * so that it is not sent.
 */
const serializeTransaction = ({ owner: _owner, cents, ...rest }: Transaction) => ({
  ...rest,
  transactionRef: transactionRef(rest),
  direction: cents < 0 ? 'DEBIT' : 'CREDIT',
  amount: toDollars(Math.abs(cents)),
})

export function register(server: ApiServer) {
  server.get('/wallet/overview', (call) => {
    const { available, recharged, spent, earned } = balancesOf(call.state, readWalletOwner(call))
    return {
      balance: {
        available: toDollars(available),
        lifetimeRecharged: toDollars(recharged),
        lifetimeSpent: toDollars(spent),
        lifetimeEarned: toDollars(earned),
      },
      methods: serializeMethods(call),
      monetization: getMonetization(call),
    }
  })

  server.get('/wallet/transactions', (call) => {
    const owner = readWalletOwner(call)
    const type = call.text('type')
    const transactions = walletsOf(call.state)
      .transactions.newestFirst()
      .filter((transaction) => transaction.owner === owner && (!type || transaction.type === type))
    const items = call.paginate(transactions).map(serializeTransaction)
    // With 45 matches, an offset of 40 and 5 items, 45 < 45 is false and the list has ended.
    return { items, hasMore: call.offset + items.length < transactions.length }
  })

  registerRechargeRoutes(server)
  registerWithdrawalRoutes(server)
  registerEarningsRoutes(server)
  registerPaymentRoutes(server)
  registerBadgeRoutes(server)
}
