/*
 * Lets people withdraw their earnings and manage the accounts that the money goes to. A request
 * deducts the full amount at once and stores a pending withdrawal. Staff then change its status,
 * and the transactions follow: a rejected or cancelled withdrawal gives the money back. Amounts
 * are kept in cents and turned into dollars only in replies. A payout method is reached only
 * through lookups that check its owner.
 */
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { notify } from '../notifications/notices'
import { personActor } from '../posts/reactions'
import { peopleOf } from '../state/people'
import {
  addTransaction,
  balancesOf,
  toCents,
  toDollars,
  type Withdrawal,
  walletsOf,
} from './ledger'

const minWithdrawalCents = 1000
const feeRate = 0.02

/**
 * Leaves the person and the note out of the reply. The fee is rounded to whole cents, and the
 * reference comes from the id, so id 7 gives WD-1007.
 */
const serializeWithdrawal = ({ person: _person, cents, note: _note, ...rest }: Withdrawal) => ({
  ...rest,
  amount: toDollars(cents),
  netAmount: toDollars(cents - Math.round(cents * feeRate)),
  requestRef: `WD-${1000 + rest.id}`,
})

export function registerWithdrawalRoutes(server: ApiServer) {
  server.get('/wallet/withdrawals', (call) => {
    const isOwn = ({ person }: Withdrawal) => person === call.me.id
    const all = walletsOf(call.state).withdrawals.newestFirst().filter(isOwn)
    // `total` counts all of the person's withdrawals, not just those on this page.
    return { items: call.paginate(all).map(serializeWithdrawal), total: all.length }
  })

  server.post('/wallet/withdrawals', (call) => {
    const { state, me } = call
    const { withdrawals } = walletsOf(state)
    const owner = personActor(me.id)
    const { label, accountNumber } = findPayoutMethod(call, call.required('payoutMethodId'))
    // A missing amount becomes 0 and is then refused by the minimum.
    const cents = toCents(call.number('amount') ?? 0)
    if (cents < minWithdrawalCents)
      throw new HttpError(400, 'The smallest withdrawal is 10 dollars.')
    if (cents > balancesOf(state, owner).withdrawable)
      throw new HttpError(400, 'You have not earned that much yet.')
    // All checks come before this line, because from here on money is moved. The full amount is
    // deducted, including the fee.
    addTransaction(state, owner, -cents, {
      type: 'WITHDRAWAL',
      description: `Withdrawal to ${label ?? accountNumber}`,
    })
    // The label and number are copied into the withdrawal, so it still tells where the money went
    // after the payout method is removed.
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
    const { methods } = walletsOf(call.state)
    const type = call.choice('type', ['BKASH', 'NAGAD', 'ROCKET', 'BANK'])
    if (!type) throw new HttpError(400, 'Please choose where the money goes.')
    const accountNumber = call.required('accountNumber').trim()
    if (!/^\+?[\d -]{6,34}$/.test(accountNumber))
      throw new HttpError(400, 'This account number is not complete.')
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
    // The old defaults are cleared before the new method is added. The other way round, the new
    // one would lose its mark too.
    if (isDefault) for (const method of findPayoutMethods(call)) method.isDefault = false
    return serializeMethod(methods.add(fields))
  })

  server.delete('/wallet/payout-methods/:id', (call) => {
    // The lookup throws for a method of someone else, so nothing is removed then.
    walletsOf(call.state).methods.remove(findPayoutMethod(call, call.param('id')))
  })

  // Says whether the money of a withdrawal in this state is out of the earnings.
  const isDeducted = ({ status }: Withdrawal) => status !== 'REJECTED' && status !== 'CANCELLED'
  server.staff.makeEditable<Withdrawal>('withdrawal', {
    records: (state) => walletsOf(state).withdrawals,
    onChange: (state, withdrawal, before) => {
      if (withdrawal.status === before.status) return
      const { cents, person, status } = withdrawal
      // 1 gives the money back, -1 takes it again and 0 moves nothing. From PENDING to REJECTED is
      // 1 - 0 = 1, from REJECTED to PAID is 0 - 1 = -1, and from PENDING to APPROVED is 1 - 1 = 0.
      const returnFactor = Number(isDeducted(before)) - Number(isDeducted(withdrawal))
      const description = 'Withdrawal returned to your earnings'
      if (returnFactor)
        addTransaction(state, personActor(person), returnFactor * cents, {
          type: 'WITHDRAWAL',
          description,
        })
      // A cancelled withdrawal, or one set back to pending, sends no notice.
      if (['APPROVED', 'REJECTED', 'PAID'].includes(status))
        notify(state, peopleOf(state).get(person), { type: `WITHDRAWAL_${status}` })
    },
    serialize: (_state, withdrawal) => serializeWithdrawal(withdrawal),
  })
}

const findPayoutMethods = ({ state, me }: Call) =>
  walletsOf(state).methods.where(({ person }) => person === me.id)

function findPayoutMethod(call: Call, id: string) {
  const method = walletsOf(call.state).methods.get(id)
  if (method.person !== call.me.id) throw new HttpError(404, 'This payout method is not available.')
  return method
}

const serializeMethod = ({ person: _person, ...rest }: ReturnType<typeof findPayoutMethod>) => rest

export const serializeMethods = (call: Call) => findPayoutMethods(call).map(serializeMethod)
