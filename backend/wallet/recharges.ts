import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { Refusal } from '../frame/refusal'
import { notify } from '../notifications/notices'
import { personActor } from '../posts/reactions'
import { pagesOf } from '../world/pages'
import { peopleOf } from '../world/people'
import type { World } from '../world/world'
import { addTransaction, type Recharge, toCents, toDollars, walletOwner, walletsOf } from './ledger'
import { openPayment, returnPaths } from './payments'

const serializeRecharge = ({ owner: _owner, cents, ...rest }: Recharge) => ({
  ...rest,
  amount: toDollars(cents),
})

export function registerRecharges(server: ApiServer) {
  server.get('/wallet/recharge', (call) => {
    const owner = walletOwner(call)
    const all = walletsOf(call.world)
      .recharges.newestFirst()
      .filter((recharge) => recharge.owner === owner)
    return { items: call.paginate(all).map(serializeRecharge), total: all.length }
  })

  server.post('/wallet/topup/checkout', openTopup)

  server.staff.makeEditable<Recharge>('recharge', {
    records: (world) => walletsOf(world).recharges,
    onChange: (world, recharge, before) => {
      if (recharge.status === before.status || before.status !== 'PENDING') return
      if (recharge.status === 'APPROVED') approveRecharge(world, recharge)
      notify(world, payerOf(world, recharge), { type: `RECHARGE_${recharge.status}` })
    },
    serialize: (_world, recharge) => serializeRecharge(recharge),
  })
}

/** Approves a recharge and adds its money to the wallet. */
function approveRecharge(world: World, recharge: Recharge) {
  const isHosted = recharge.source === 'HOSTED'
  recharge.status = 'APPROVED'
  if (isHosted) recharge.rawStatus = 'SETTLED'
  const description = `Recharge by ${recharge.method ?? 'hosted checkout'}`
  addTransaction(world, recharge.owner, recharge.cents, { type: 'TOPUP', description })
}

function payerOf(world: World, { owner }: Recharge) {
  const [kind, id] = owner.split(':')
  return peopleOf(world).get(kind === 'page' ? pagesOf(world).pages.get(id).owner : id)
}

function openTopup(call: Call) {
  const { world, me } = call
  const cents = toCents(call.number('amount') ?? 0)
  if (me.country !== 'BD') throw new Refusal(403, 'Recharging is open in Bangladesh only.')
  if (cents < 100 || cents > 10_000) throw new Refusal(400, 'You can recharge 1 to 100 dollars.')

  const { recharges } = walletsOf(world)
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
      if (result === 'success') approveRecharge(world, recharge)
      else if (result === 'pending') recharge.rawStatus = 'PAID'
      else {
        const adminNote = `The payment ${result === 'failed' ? 'failed' : 'was cancelled'}.`
        Object.assign(recharge, { status: 'DECLINED', rawStatus: undefined, adminNote })
      }
    },
  })
  recharges.add(recharge)
  return { checkoutUrl, returnUrlPrefix }
}
