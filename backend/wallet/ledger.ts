import type { Call } from '../frame/call'
import { Records } from '../frame/records'
import { Refusal } from '../frame/refusal'
import { type Actor, pageActor, personActor } from '../posts/reactions'
import { actingPage } from '../world/pages'
import { type World, worldPart } from '../world/world'
import { seedWallets } from './seedWallets'

type MovementType = 'TOPUP' | 'AD_SPEND' | 'CREATOR_EARNING' | 'WITHDRAWAL' | 'VERIFICATION'

/** A transaction of a wallet. Negative `cents` are money that went out. */
export type Movement = {
  id: number
  owner: Actor
  cents: number
  type: MovementType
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
  movements: Records<Movement>
  recharges: Records<Recharge>
  withdrawals: Records<Withdrawal>
  methods: Records<PayoutMethod>
  /** `id`s of the people who have switched monetization on. */
  earners: Set<number>
}

export const walletsOf = worldPart((world): Wallets => {
  const wallets: Wallets = {
    movements: new Records<Movement>('transaction'),
    recharges: new Records<Recharge>('recharge'),
    withdrawals: new Records<Withdrawal>('withdrawal'),
    methods: new Records<PayoutMethod>('payout method'),
    earners: new Set(),
  }
  seedWallets(world, wallets)
  return wallets
})

/** Whose wallet is used: the caller's or that of the page in `pageId`, which needs full access. */
export function walletOwner(call: Call): Actor {
  const page = actingPage(call, 'pageId', 'full_access')
  return page ? pageActor(page.id) : personActor(call.me.id)
}

/** Earnings have a balance of their own: they can only be withdrawn, not spent. */
const ofEarnings = ({ type }: Movement) => type === 'CREATOR_EARNING' || type === 'WITHDRAWAL'

const sum = (movements: Movement[]) => movements.reduce((total, { cents }) => total + cents, 0)

/** A wallet's balances and lifetime totals, in cents. */
export function balanceOf(world: World, owner: Actor) {
  const own = walletsOf(world).movements.where((movement) => movement.owner === owner)
  const all = (...types: MovementType[]) => sum(own.filter(({ type }) => types.includes(type)))
  return {
    available: sum(own.filter((movement) => !ofEarnings(movement))),
    recharged: all('TOPUP'),
    spent: -all('AD_SPEND', 'VERIFICATION'),
    earned: all('CREATOR_EARNING'),
    earnings: sum(own.filter(ofEarnings)),
    withdrawn: -all('WITHDRAWAL'),
  }
}

type Entry = Pick<Movement, 'type' | 'description'>

/** Adds a transaction to a wallet. Negative `cents` take money out. Does not check the balance. */
export function book(world: World, owner: Actor, cents: number, entry: Entry): Movement {
  const { movements } = walletsOf(world)
  const createdAt = new Date().toISOString()
  return movements.add({ ...entry, id: movements.newId(), owner, cents, createdAt })
}

/** Takes money out of a wallet, or refuses the call when there is too little. */
export function charge(world: World, owner: Actor, cents: number, entry: Entry): Movement {
  if (balanceOf(world, owner).available < cents)
    throw new Refusal(400, 'Not enough available balance in wallet.')
  return book(world, owner, -cents, entry)
}

/** Prices in taka are charged at 100 taka a dollar, so a taka is a cent. */
export const centsOfTaka = (taka: number) => Math.round(taka)
export const centsOf = (dollars: number) => Math.round(dollars * 100)
export const dollars = (cents: number) => cents / 100

export const transactionRef = ({ id }: Pick<Movement, 'id'>) => `TRN-${String(id).padStart(6, '0')}`
