import type { Call } from '../frame/call'
import type { Frame } from '../frame/frame'
import { Refusal } from '../frame/refusal'
import { notify } from '../notifications/notices'
import { personActor } from '../posts/reactions'
import { peopleOf } from '../world/people'
import { balanceOf, book, centsOf, dollars, type Withdrawal, walletsOf } from './ledger'

const leastCents = 1000
const feeRate = 0.02

const showWithdrawal = ({ person: _person, cents, note: _note, ...shown }: Withdrawal) => ({
  ...shown,
  amount: dollars(cents),
  netAmount: dollars(cents - Math.round(cents * feeRate)),
  requestRef: `WD-${1000 + shown.id}`,
})

export function registerWithdrawals(server: Frame) {
  server.get('/wallet/withdrawals', (call) => {
    const own = ({ person }: Withdrawal) => person === call.me.id
    const all = walletsOf(call.world).withdrawals.newestFirst().filter(own)
    return { items: call.paged(all).map(showWithdrawal), total: all.length }
  })

  server.post('/wallet/withdrawals', (call) => {
    const { world, me } = call
    const { withdrawals } = walletsOf(world)
    const owner = personActor(me.id)
    const { label, accountNumber } = ownMethod(call, call.needed('payoutMethodId'))
    const cents = centsOf(call.number('amount') ?? 0)
    if (cents < leastCents) throw new Refusal(400, 'The smallest withdrawal is 10 dollars.')
    if (cents > balanceOf(world, owner).earnings)
      throw new Refusal(400, 'You have not earned that much yet.')
    book(world, owner, -cents, {
      type: 'WITHDRAWAL',
      description: `Withdrawal to ${label ?? accountNumber}`,
    })
    return showWithdrawal(
      withdrawals.add({
        id: withdrawals.newId(),
        person: me.id,
        cents,
        payoutMethod: { label, accountNumber },
        note: call.text('note'),
        status: 'PENDING',
        createdAt: new Date().toISOString(),
      }),
    )
  })

  server.post('/wallet/payout-methods', (call) => {
    const { methods } = walletsOf(call.world)
    const type = call.choice('type', ['BKASH', 'NAGAD', 'ROCKET', 'BANK'])
    if (!type) throw new Refusal(400, 'Please choose where the money goes.')
    const accountNumber = call.needed('accountNumber').trim()
    if (!/^[\d -]{6,34}$/.test(accountNumber))
      throw new Refusal(400, 'This account number is not complete.')
    const isDefault = call.flag('isDefault') ?? false
    const added = {
      id: methods.newId(),
      person: call.me.id,
      type,
      accountNumber,
      label: call.text('label'),
      accountName: call.text('accountName'),
      providerName: call.text('providerName'),
      bankName: call.text('bankName'),
      branchName: call.text('branchName'),
      routingNumber: call.text('routingNumber'),
      district: call.text('district'),
      isDefault,
    }
    if (isDefault) for (const method of ownMethods(call)) method.isDefault = false
    return showMethod(methods.add(added))
  })

  server.delete('/wallet/payout-methods/:id', (call) => {
    walletsOf(call.world).methods.remove(ownMethod(call, call.param('id')))
  })

  const isKept = ({ status }: Withdrawal) => status !== 'REJECTED' && status !== 'CANCELLED'
  server.staff.manage<Withdrawal>('withdrawal', {
    records: (world) => walletsOf(world).withdrawals,
    changed: (world, request, before) => {
      if (request.status === before.status) return
      const { cents, person, status } = request
      const change = Number(isKept(before)) - Number(isKept(request))
      const description = 'Withdrawal returned to your earnings'
      if (change)
        book(world, personActor(person), change * cents, { type: 'WITHDRAWAL', description })
      if (['APPROVED', 'REJECTED', 'PAID'].includes(status))
        notify(world, peopleOf(world).get(person), { type: `WITHDRAWAL_${status}` })
    },
    show: (_world, request) => showWithdrawal(request),
  })
}

const ownMethods = ({ world, me }: Call) =>
  walletsOf(world).methods.where(({ person }) => person === me.id)

function ownMethod(call: Call, id: string) {
  const method = walletsOf(call.world).methods.get(id)
  if (method.person !== call.me.id) throw new Refusal(404, 'This payout method is not available.')
  return method
}

const showMethod = ({ person: _person, ...shown }: ReturnType<typeof ownMethod>) => shown

export const showMethods = (call: Call) => ownMethods(call).map(showMethod)
