import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { Records } from '../frame/records'
import { type Actor, pageActor, personActor } from '../posts/reactions'
import { readActingPage } from '../state/pages'
import { defineData, type ServerState } from '../state/serverState'
import { seedWallets } from './seedWallets'

type TransactionType = 'TOPUP' | 'AD_SPEND' | 'CREATOR_EARNING' | 'WITHDRAWAL' | 'VERIFICATION'

/** A transaction of a wallet. Negative `cents` are money that went out. */
export type Transaction = {
  id: number
  owner: Actor
  cents: number
  type: TransactionType
  description: string
  createdAt?: string
}

export type PayoutMethod = {
  id: number
  person: number
  type: 'BKASH' | 'NAGAD' | 'ROCKET' | 'BANK'
  accountNumber: string
  label?: string
  accountName?: string
  providerName?: string
  bankName?: string
  branchName?: string
  routingNumber?: string
  district?: string
  isDefault: boolean
}

export type Withdrawal = {
  id: number
  person: number
  cents: number
  payoutMethod: Pick<PayoutMethod, 'label' | 'accountNumber'>
  note?: string
  adminNote?: string
  status: 'PENDING' | 'APPROVED' | 'REJECTED' | 'PAID' | 'CANCELLED'
  createdAt?: string
}

export type Recharge = {
  id: number
  owner: Actor
  cents: number
  source: 'HOSTED' | 'MANUAL'
  rawStatus?: 'INITIATED' | 'PAID' | 'SETTLED'
  status: 'PENDING' | 'APPROVED' | 'DECLINED'
  method?: string
  requestRef?: string
  transactionId?: string
  adminNote?: string
  createdAt?: string
}

export type Wallets = {
  transactions: Records<Transaction>
  recharges: Records<Recharge>
  withdrawals: Records<Withdrawal>
  methods: Records<PayoutMethod>
  /** `id`s of the people who have switched monetization on. */
  earners: Set<number>
}

export const walletsOf = defineData((state): Wallets => {
  const wallets: Wallets = {
    transactions: new Records<Transaction>('transaction'),
    recharges: new Records<Recharge>('recharge'),
    withdrawals: new Records<Withdrawal>('withdrawal'),
    methods: new Records<PayoutMethod>('payout method'),
    earners: new Set(),
  }
  seedWallets(state, wallets)
  return wallets
})

/** Whose wallet is used: the caller's or that of the page in `pageId`, which needs full access. */
export function readWalletOwner(call: Call): Actor {
  const page = readActingPage(call, 'pageId', 'full_access')
  return page ? pageActor(page.id) : personActor(call.me.id)
}

/** Earnings have a balance of their own: they can only be withdrawn, not spent. */
const belongsToEarnings = ({ type }: Transaction) =>
  type === 'CREATOR_EARNING' || type === 'WITHDRAWAL'

const sumCents = (transactions: Transaction[]) =>
  transactions.reduce((total, { cents }) => total + cents, 0)

/** A wallet's balances and lifetime totals, in cents. */
export function balancesOf(state: ServerState, owner: Actor) {
  const transactions = walletsOf(state).transactions.where(
    (transaction) => transaction.owner === owner,
  )
  const totalOf = (...types: TransactionType[]) =>
    sumCents(transactions.filter(({ type }) => types.includes(type)))
  return {
    available: sumCents(transactions.filter((transaction) => !belongsToEarnings(transaction))),
    recharged: totalOf('TOPUP'),
    spent: -totalOf('AD_SPEND', 'VERIFICATION'),
    earned: totalOf('CREATOR_EARNING'),
    withdrawable: sumCents(transactions.filter(belongsToEarnings)),
    withdrawn: -totalOf('WITHDRAWAL'),
  }
}

type Entry = Pick<Transaction, 'type' | 'description'>

/** Adds a transaction to a wallet. Negative `cents` take money out. Does not check the balance. */
export function addTransaction(
  state: ServerState,
  owner: Actor,
  cents: number,
  entry: Entry,
): Transaction {
  const { transactions } = walletsOf(state)
  const createdAt = new Date().toISOString()
  return transactions.add({ ...entry, id: transactions.newId(), owner, cents, createdAt })
}

/** Takes money out of a wallet, or refuses the call when there is too little. */
export function charge(state: ServerState, owner: Actor, cents: number, entry: Entry): Transaction {
  if (balancesOf(state, owner).available < cents)
    throw new HttpError(400, 'Not enough available balance in wallet.')
  return addTransaction(state, owner, -cents, entry)
}

/** Prices in taka are charged at 100 taka a dollar, so a taka is a cent. */
export const takaToCents = (taka: number) => Math.round(taka)
export const toCents = (dollars: number) => Math.round(dollars * 100)
export const toDollars = (cents: number) => cents / 100

export const transactionRef = ({ id }: Pick<Transaction, 'id'>) =>
  `TRN-${String(id).padStart(6, '0')}`
