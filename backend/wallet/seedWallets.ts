/*
 * Fills the wallet records with sample data, so that the app has balances and a history to show. A
 * list of dated events describes Nabila's wallet, and the seeding loop turns them into recharges,
 * withdrawals and signed transactions. The amounts are whole cents, where a negative amount takes
 * money out. The records are written directly, without the checks of the withdrawal route, so the
 * figures here must add up by themselves. The wallet tests rely on the resulting totals.
 */
import { type Actor, pageActor, personActor } from '../posts/reactions'
import type { ServerState } from '../state/serverState'
import type { PayoutMethod, Recharge, Transaction, Wallets, Withdrawal } from './ledger'

const [nabila, tanvir, farzana, rafiq] = [101, 102, 103, 104]
/**
 * These are ids of pages. 103 is also the id of Farzana, so an id names an owner only together
 * with `personActor` or `pageActor`.
 */
const [rannaghor, shobuj, baranda] = [103, 302, 304]

const bKash = { label: 'My bKash', accountNumber: '01700000101' }
const bank = { label: 'Savings', accountNumber: '1503204417' }

/**
 * The ids are left out because they come from `newId()` during seeding. Just one of the two
 * methods is the default.
 */
const methods: Omit<PayoutMethod, 'id'>[] = [
  {
    ...bKash,
    person: nabila,
    type: 'BKASH',
    accountName: 'Nabila Karim',
    providerName: 'BKASH',
    isDefault: true,
  },
  {
    ...bank,
    person: nabila,
    type: 'BANK',
    accountName: 'Nabila Karim',
    bankName: 'Meghna River Bank',
    branchName: 'Dhanmondi',
    routingNumber: '145261180',
    district: 'Dhaka',
    isDefault: false,
  },
]

/** An event in Nabila's wallet, `days` days ago. Amounts are in cents. */
type WalletEvent = { daysAgo: number } & (
  | { earned: number }
  | { ads: number; about: string }
  | ({ recharge: number } & Partial<Recharge>)
  | ({ withdraw: number; returnedAfterDays?: number } & Partial<Withdrawal>)
)

const manual = (method: string, transactionId: string) => ({ method, transactionId })
/**
 * Gives no method, so the description falls back to "hosted checkout". The source is what makes
 * `addRecharge` build a request reference.
 */
const hosted = (rawStatus: Recharge['rawStatus']) => ({ source: 'HOSTED' as const, rawStatus })

/**
 * The approved recharges add up to 8000 cents and the ads to -3500, which leaves 4500 to spend.
 * The earnings of 16040, less withdrawals of 18000, plus 5800 returned, leave 3840 to withdraw.
 * The wallet tests expect these totals, so a changed amount needs changes there too.
 */
const events: WalletEvent[] = [
  { daysAgo: 210, recharge: 2000, ...manual('bKash', 'BK7A21X9'), status: 'APPROVED' },
  { daysAgo: 205, earned: 2820 },
  { daysAgo: 185, earned: 1460 },
  {
    daysAgo: 180,
    recharge: 5000,
    ...manual('Bank transfer', 'EFT-88120'),
    status: 'DECLINED',
    adminNote: 'No transfer with this number has arrived.',
  },
  { daysAgo: 170, withdraw: 2000, status: 'PAID' },
  { daysAgo: 160, earned: 1980 },
  { daysAgo: 150, recharge: 1000, ...hosted('SETTLED'), status: 'APPROVED' },
  { daysAgo: 140, withdraw: 1500, status: 'PAID', payoutMethod: bank },
  { daysAgo: 135, earned: 2135 },
  { daysAgo: 130, withdraw: 1800, status: 'CANCELLED', returnedAfterDays: 2 },
  // The app must also accept a recharge without a date.
  { daysAgo: 120, recharge: 1500, ...manual('Nagad', 'NG55102'), createdAt: undefined },
  { daysAgo: 110, earned: 1790 },
  { daysAgo: 100, withdraw: 2500, status: 'PAID', adminNote: 'Sent with the Thursday payouts.' },
  { daysAgo: 95, earned: 1675 },
  { daysAgo: 90, recharge: 2500, ...hosted('SETTLED'), status: 'APPROVED' },
  {
    daysAgo: 80,
    withdraw: 4000,
    status: 'REJECTED',
    payoutMethod: bank,
    adminNote: 'The name of the account holder does not match.',
    returnedAfterDays: 2,
  },
  { daysAgo: 75, earned: 1210 },
  { daysAgo: 70, withdraw: 3000, status: 'PAID' },
  { daysAgo: 60, recharge: 1000, ...manual('Rocket', 'RK901274'), status: 'APPROVED' },
  { daysAgo: 50, ads: -805, about: 'Promotion: নানাবাড়ির পুকুরে সাঁতার শিখেছিলাম।' },
  { daysAgo: 40, withdraw: 1000, status: 'PAID' },
  { daysAgo: 20, earned: 2065 },
  { daysAgo: 18, ads: -805, about: 'Promotion: Fuchka review' },
  { daysAgo: 17, ads: 755, about: 'Unused budget of a promotion' },
  { daysAgo: 13, ads: -2300, about: 'Promotion: Hello, I am Nabila.' },
  { daysAgo: 12, withdraw: 1200, status: 'APPROVED' },
  { daysAgo: 9, recharge: 3000, ...manual('bKash', 'BK9C44T2'), status: 'PENDING' },
  { daysAgo: 3, earned: 905 },
  { daysAgo: 2, recharge: 500, ...hosted('PAID'), status: 'PENDING' },
  { daysAgo: 1, withdraw: 1000, status: 'PENDING', note: 'Please before Friday.' },
  { daysAgo: 1, ads: -345, about: 'Promotion: সরিষা ক্ষেতের মাঝখানে' },
  { daysAgo: 0.1, recharge: 1000, ...hosted('INITIATED'), status: 'PENDING' },
]

export function seedWallets(state: ServerState, wallets: Wallets) {
  const { transactions, recharges, withdrawals } = wallets
  for (const method of methods) wallets.methods.add({ ...method, id: wallets.methods.newId() })
  for (const person of [nabila, tanvir, farzana, rafiq]) wallets.earners.add(person)

  const addPastTransaction = (
    owner: Actor,
    daysAgo: number,
    transaction: Omit<Transaction, 'id' | 'owner'>,
  ) => {
    const createdAt = state.ago({ days: daysAgo })
    // A `createdAt` in the transaction wins over the computed one, even when it is undefined. That
    // is how the recharge without a date gets a transaction without a date.
    transactions.add({ createdAt, ...transaction, id: transactions.newId(), owner })
  }
  const addRecharge = (owner: Actor, daysAgo: number, cents: number, fields: Partial<Recharge>) => {
    const id = recharges.newId()
    // Only hosted recharges get a reference, made from the id: id 7 gives TOP-1007.
    const requestRef = fields.source === 'HOSTED' ? `TOP-${1000 + id}` : undefined
    const defaults = {
      source: 'MANUAL',
      status: 'APPROVED',
      createdAt: state.ago({ days: daysAgo }),
    } as const
    // The order of the spreads matters: the event's fields replace the defaults, but cannot
    // replace the id, owner or amount. An event without a status therefore counts as approved.
    const recharge = recharges.add({ ...defaults, requestRef, ...fields, id, owner, cents })
    const { createdAt, method = 'hosted checkout' } = recharge
    const transaction = { cents, type: 'TOPUP', description: `Recharge by ${method}` } as const
    // A pending or declined recharge moves no money. The 3000 cents of nine days ago have a
    // recharge record but no transaction.
    if (recharge.status === 'APPROVED')
      addPastTransaction(owner, daysAgo, { ...transaction, createdAt })
  }
  const addWithdrawal = (daysAgo: number, cents: number, fields: Partial<Withdrawal>) => {
    const id = withdrawals.newId()
    const defaults = {
      payoutMethod: bKash,
      status: 'PENDING',
      createdAt: state.ago({ days: daysAgo }),
    } as const
    // The money is deducted whatever the status is, as the withdrawal route does on a request. An
    // event that names no payout method goes to the bKash account.
    const { payoutMethod } = withdrawals.add({ ...defaults, ...fields, id, person: nabila, cents })
    const description = `Withdrawal to ${payoutMethod.label}`
    addPastTransaction(personActor(nabila), daysAgo, {
      cents: -cents,
      type: 'WITHDRAWAL',
      description,
    })
  }

  const nabilasWallet = personActor(nabila)
  for (const { daysAgo, ...event } of events) {
    if ('earned' in event)
      addPastTransaction(nabilasWallet, daysAgo, {
        cents: event.earned,
        type: 'CREATOR_EARNING',
        description: 'Earnings of your posts',
      })
    else if ('ads' in event)
      addPastTransaction(nabilasWallet, daysAgo, {
        cents: event.ads,
        type: 'AD_SPEND',
        description: event.about,
      })
    else if ('recharge' in event) {
      const { recharge, ...fields } = event
      addRecharge(nabilasWallet, daysAgo, recharge, fields)
    } else {
      // `returnedAfterDays` is taken out here so that it does not end up in the stored withdrawal.
      const { withdraw, returnedAfterDays, ...fields } = event
      addWithdrawal(daysAgo, withdraw, fields)
      // A second, positive transaction cancels the deduction. The 1800 cents withdrawn 130 days
      // ago come back 128 days ago, so the two add up to zero.
      if (returnedAfterDays)
        addPastTransaction(nabilasWallet, daysAgo - returnedAfterDays, {
          cents: withdraw,
          type: 'WITHDRAWAL',
          description: 'Withdrawal returned to your earnings',
        })
    }
  }

  const otherBalances: [Actor, number][] = [
    [personActor(tanvir), 6000],
    [personActor(farzana), 1250],
    [pageActor(rannaghor), 2500],
    [pageActor(shobuj), 14_000],
    [pageActor(baranda), 200],
  ]
  // These recharges keep the default status, so they are credited at once. The amount also forms
  // the transaction number, such as BK6000 for Tanvir.
  for (const [owner, cents] of otherBalances)
    addRecharge(owner, 30, cents, manual('bKash', `BK${cents}`))
  for (const [person, cents] of [
    [farzana, 8400],
    [rafiq, 620],
  ] as const)
    addPastTransaction(personActor(person), 15, {
      cents,
      type: 'CREATOR_EARNING',
      description: 'Earnings of your posts',
    })
}
