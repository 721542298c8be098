import type { ApiServer } from '../frame/apiServer'
import { registerBadge } from './badge'
import { monetizationOf, registerEarnings } from './earnings'
import {
  balanceOf,
  type Transaction,
  toDollars,
  transactionRef,
  walletOwner,
  walletsOf,
} from './ledger'
import { registerPayments } from './payments'
import { registerRecharges } from './recharges'
import { registerWithdrawals, serializeMethods } from './withdrawals'

const serializeTransaction = ({ owner: _owner, cents, ...rest }: Transaction) => ({
  ...rest,
  transactionRef: transactionRef(rest),
  direction: cents < 0 ? 'DEBIT' : 'CREDIT',
  amount: toDollars(Math.abs(cents)),
})

export function register(server: ApiServer) {
  server.get('/wallet/overview', (call) => {
    const { available, recharged, spent, earned } = balanceOf(call.world, walletOwner(call))
    return {
      balance: {
        available: toDollars(available),
        lifetimeRecharged: toDollars(recharged),
        lifetimeSpent: toDollars(spent),
        lifetimeEarned: toDollars(earned),
      },
      methods: serializeMethods(call),
      monetization: monetizationOf(call),
    }
  })

  server.get('/wallet/transactions', (call) => {
    const owner = walletOwner(call)
    const type = call.text('type')
    const transactions = walletsOf(call.world)
      .transactions.newestFirst()
      .filter((transaction) => transaction.owner === owner && (!type || transaction.type === type))
    const items = call.paginate(transactions).map(serializeTransaction)
    return { items, hasMore: call.offset + items.length < transactions.length }
  })

  registerRecharges(server)
  registerWithdrawals(server)
  registerEarnings(server)
  registerPayments(server)
  registerBadge(server)
}
