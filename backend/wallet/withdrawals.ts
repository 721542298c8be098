import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { Refusal } from '../frame/refusal'
import { notify } from '../notifications/notices'
import { personActor } from '../posts/reactions'
import { peopleOf } from '../world/people'
import { addTransaction, balanceOf, toCents, toDollars, type Withdrawal, walletsOf } from './ledger'

const minCents = 1000
const feeRate = 0.02

const serializeWithdrawal = ({ person: _person, cents, note: _note, ...rest }: Withdrawal) => ({
  ...rest,
  amount: toDollars(cents),
  netAmount: toDollars(cents - Math.round(cents * feeRate)),
  requestRef: `WD-${1000 + rest.id}`,
})

export function registerWithdrawals(server: ApiServer) {
  server.get('/wallet/withdrawals', (call) => {
    const isOwn = ({ person }: Withdrawal) => person === call.me.id
    const all = walletsOf(call.world).withdrawals.newestFirst().filter(isOwn)
    return { items: call.paginate(all).map(serializeWithdrawal), total: all.length }
  })

  server.post('/wallet/withdrawals', (call) => {
    const { world, me } = call
    const { withdrawals } = walletsOf(world)
    const owner = personActor(me.id)
    const { label, accountNumber } = findOwnMethod(call, call.required('payoutMethodId'))
    const cents = toCents(call.number('amount') ?? 0)
    if (cents < minCents) throw new Refusal(400, 'The smallest withdrawal is 10 dollars.')
    if (cents > balanceOf(world, owner).earnings)
      throw new Refusal(400, 'You have not earned that much yet.')
    addTransaction(world, owner, -cents, {
      type: 'WITHDRAWAL',
      description: `Withdrawal to ${label ?? accountNumber}`,
    })
    return serializeWithdrawal(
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
    const accountNumber = call.required('accountNumber').trim()
    if (!/^[\d -]{6,34}$/.test(accountNumber))
      throw new Refusal(400, 'This account number is not complete.')
    const isDefault = call.flag('isDefault') ?? false
    const fields = {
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
    return serializeMethod(methods.add(fields))
  })

  server.delete('/wallet/payout-methods/:id', (call) => {
    walletsOf(call.world).methods.remove(findOwnMethod(call, call.param('id')))
  })

  const isDeducted = ({ status }: Withdrawal) => status !== 'REJECTED' && status !== 'CANCELLED'
  server.staff.makeEditable<Withdrawal>('withdrawal', {
    records: (world) => walletsOf(world).withdrawals,
    onChange: (world, request, before) => {
      if (request.status === before.status) return
      const { cents, person, status } = request
      const returnFactor = Number(isDeducted(before)) - Number(isDeducted(request))
      const description = 'Withdrawal returned to your earnings'
      if (returnFactor)
        addTransaction(world, personActor(person), returnFactor * cents, {
          type: 'WITHDRAWAL',
          description,
        })
      if (['APPROVED', 'REJECTED', 'PAID'].includes(status))
        notify(world, peopleOf(world).get(person), { type: `WITHDRAWAL_${status}` })
    },
    serialize: (_world, request) => serializeWithdrawal(request),
  })
}

const ownMethods = ({ world, me }: Call) =>
  walletsOf(world).methods.where(({ person }) => person === me.id)

function findOwnMethod(call: Call, id: string) {
  const method = walletsOf(call.world).methods.get(id)
  if (method.person !== call.me.id) throw new Refusal(404, 'This payout method is not available.')
  return method
}

const serializeMethod = ({ person: _person, ...rest }: ReturnType<typeof findOwnMethod>) => rest

export const serializeMethods = (call: Call) => ownMethods(call).map(serializeMethod)
