/*
 * Lists the recharges of a wallet, starts new ones through a hosted payment and carries out the
 * staff's decisions. A recharge begins as PENDING. A successful payment approves it, a failed or
 * cancelled one declines it, and one that awaits approval leaves it PENDING for the staff. Both
 * the payment and the staff's edit add the money through `approveRecharge`.
 */
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { notify } from '../notifications/notices'
import { personActor } from '../posts/reactions'
import { pagesOf } from '../state/pages'
import { peopleOf } from '../state/people'
import type { ServerState } from '../state/serverState'
import {
  addTransaction,
  type Recharge,
  readWalletOwner,
  toCents,
  toDollars,
  walletsOf,
} from './ledger'
import { openPayment, returnPaths } from './payments'

const serializeRecharge = ({ owner: _owner, cents, ...rest }: Recharge) => ({
  ...rest,
  amount: toDollars(cents),
})

export function registerRechargeRoutes(server: ApiServer) {
  server.get('/wallet/recharge', (call) => {
    const owner = readWalletOwner(call)
    const all = walletsOf(call.state)
      .recharges.newestFirst()
      .filter((recharge) => recharge.owner === owner)
    return { items: call.paginate(all).map(serializeRecharge), total: all.length }
  })

  server.post('/wallet/topup/checkout', startRecharge)

  server.staff.makeEditable<Recharge>('recharge', {
    records: (state) => walletsOf(state).recharges,
    onChange: (state, recharge, before) => {
      // Only a step out of PENDING counts. Saving an approved recharge again adds no second sum,
      // and declining it later takes nothing back.
      if (recharge.status === before.status || before.status !== 'PENDING') return
      if (recharge.status === 'APPROVED') approveRecharge(state, recharge)
      notify(state, findPayer(state, recharge), { type: `RECHARGE_${recharge.status}` })
    },
    serialize: (_state, recharge) => serializeRecharge(recharge),
  })
}

/** Approves a recharge and adds its money to the wallet. */
function approveRecharge(state: ServerState, recharge: Recharge) {
  // Each call adds the money again, so this must run only once for a recharge.
  const isHosted = recharge.source === 'HOSTED'
  recharge.status = 'APPROVED'
  if (isHosted) recharge.rawStatus = 'SETTLED'
  const description = `Recharge by ${recharge.method ?? 'hosted checkout'}`
  addTransaction(state, recharge.owner, recharge.cents, { type: 'TOPUP', description })
}

function findPayer(state: ServerState, { owner }: Recharge) {
  // A page cannot be notified itself, so its id is looked up to find the person who owns it.
  const [kind, id] = owner.split(':')
  return peopleOf(state).get(kind === 'page' ? pagesOf(state).pages.get(id).owner : id)
}

function startRecharge(call: Call) {
  const { state, me } = call
  const cents = toCents(call.number('amount') ?? 0)
  if (me.country !== 'BD') throw new HttpError(403, 'Recharging is open in Bangladesh only.')
  // A missing amount has become 0 and is refused here. Both limits are allowed: 1 dollar is 100
  // cents, 100 dollars are 10,000.
  if (cents < 100 || cents > 10_000) throw new HttpError(400, 'You can recharge 1 to 100 dollars.')

  const { recharges } = walletsOf(state)
  // The id is needed before the recharge is stored, because the reference contains it: 7 gives
  // `TOP-1007`.
  const id = recharges.newId()
  const recharge: Recharge = {
    id,
    owner: personActor(me.id),
    cents,
    source: 'HOSTED',
    rawStatus: 'INITIATED',
    status: 'PENDING',
    requestRef: `TOP-${1000 + id}`,
    createdAt: new Date().toISOString(),
  }
  const { checkoutUrl, returnUrlPrefix } = openPayment(call, {
    cents,
    title: 'Wallet recharge',
    returnPath: returnPaths.topup,
    settle: (result) => {
      if (result === 'success') approveRecharge(state, recharge)
      else if (result === 'pending') recharge.rawStatus = 'PAID'
      else {
        // Running out of time also arrives here as cancelled.
        const adminNote = `The payment ${result === 'failed' ? 'failed' : 'was cancelled'}.`
        Object.assign(recharge, { status: 'DECLINED', rawStatus: undefined, adminNote })
      }
    },
  })
  // Stored last, so that an error while opening the payment leaves no recharge in the list.
  recharges.add(recharge)
  return { checkoutUrl, returnUrlPrefix }
}
