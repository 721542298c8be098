import type { Frame } from '../frame/frame'
import { registerBadge } from './badge'
import { monetizationOf, registerEarnings } from './earnings'
import { balanceOf, dollars, type Movement, transactionRef, walletOwner, walletsOf } from './ledger'
import { registerPayments } from './payments'
import { registerRecharges } from './recharges'
import { registerWithdrawals, showMethods } from './withdrawals'

const showMovement = ({ owner: _owner, cents, ...shown }: Movement) => ({
  ...shown,
  transactionRef: transactionRef(shown),
  direction: cents < 0 ? 'DEBIT' : 'CREDIT',
  amount: dollars(Math.abs(cents)),
})

export function register(server: Frame) {
  server.get('/wallet/overview', (call) => {
    const { available, recharged, spent, earned } = balanceOf(call.world, walletOwner(call))
    return {
      balance: {
        available: dollars(available),
        lifetimeRecharged: dollars(recharged),
        lifetimeSpent: dollars(spent),
        lifetimeEarned: dollars(earned),
      },
      methods: showMethods(call),
      monetization: monetizationOf(call),
    }
  })

  server.get('/wallet/transactions', (call) => {
    const owner = walletOwner(call)
    const type = call.text('type')
    const all = walletsOf(call.world)
      .movements.newestFirst()
      .filter((movement) => movement.owner === owner && (!type || movement.type === type))
    const items = call.paged(all).map(showMovement)
    return { items, hasMore: call.offset + items.length < all.length }
  })

  registerRecharges(server)
  registerWithdrawals(server)
  registerEarnings(server)
  registerPayments(server)
  registerBadge(server)
}
