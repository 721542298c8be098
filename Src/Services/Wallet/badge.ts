import type { VerificationPlan } from '@/Core/types'
import type { PagePayment } from './pagePayments'
import { toDollars } from './toDollars'

/** The state of the verified badge of a person or page. */
export type BadgeState =
  /** The staff has granted the badge to a person for life. */
  | 'lifetime'
  | 'active'
  /** The staff has yet to review the ID photos or approve the badge, whether it is paid or not. */
  | 'awaiting'
  /** Paid, but the staff refused the ID photos and wants new ones. */
  | 'papersAgain'
  /** A checkout has begun, and its result is not known yet. */
  | 'paying'
  /** The staff refused the ID photos, and no plan is paid for at present. */
  | 'refused'
  | 'expired'
  | 'none'
  | 'pageActive'
  /** A page's badge is paid but not granted yet. Only this phone knows: the server does not say. */
  | 'pageAwaiting'
  /** A page's badge may have been paid: the outcome of the payment is unknown. */
  | 'pageUnclear'
  | 'pageNone'

export interface BadgeFacts {
  isPage: boolean
  isVerified: boolean
  isLifetime: boolean
  status: string
  subscription: string
  /** The server has photos of both sides of the ID. */
  hasIdPhotos: boolean
  /** The outcome of a payment on this phone that the server's record does not show yet. */
  payment?: PagePayment['kind']
}

/** Whether the staff wants new ID photos. Can be true even while a paid badge is active. */
export const isRefused = (status: string) => status === 'REJECTED' || status === 'RESUBMIT'

/** Checked in this order: the first match is the state. */
const rules: [BadgeState, (facts: BadgeFacts) => boolean][] = [
  ['pageActive', ({ isPage, isVerified }) => isPage && isVerified],
  ['pageAwaiting', ({ isPage, payment }) => isPage && payment === 'arrived'],
  ['pageUnclear', ({ isPage, payment }) => isPage && payment === 'unclear'],
  ['pageNone', ({ isPage }) => isPage],
  ['lifetime', ({ isLifetime, isVerified }) => isLifetime && isVerified],
  [
    'active',
    ({ isLifetime, isVerified, subscription }) =>
      isLifetime || (isVerified && subscription === 'ACTIVE'),
  ],
  [
    'papersAgain',
    ({ status, subscription }) =>
      ['PENDING_APPROVAL', 'ACTIVE'].includes(subscription) && isRefused(status),
  ],
  [
    'awaiting',
    ({ status, subscription }) => status === 'PENDING' || subscription === 'PENDING_APPROVAL',
  ],
  ['paying', ({ subscription }) => subscription === 'PENDING_PAYMENT'],
  ['refused', ({ status }) => isRefused(status)],
  ['expired', ({ subscription }) => subscription === 'EXPIRED'],
  ['none', () => true],
]

export const badgeState = (facts: BadgeFacts): BadgeState =>
  rules.find(([, matches]) => matches(facts))?.[0] ?? 'none'

/** Whether the badge needs new ID photos because the staff refused the last ones. */
export const needsNewIdPhotos = (state: BadgeState): boolean =>
  state === 'refused' || state === 'papersAgain'

/** Whether the page may have paid already. It can pay again, but only after a confirmation. */
export const mayAlreadyBePaid = (state: BadgeState): state is 'pageAwaiting' | 'pageUnclear' =>
  state === 'pageAwaiting' || state === 'pageUnclear'

const PAYABLE_STATES: readonly BadgeState[] = ['refused', 'expired', 'none', 'pageNone']

/** Whether a plan can be chosen and paid. */
export const canPayBadge = (state: BadgeState): boolean =>
  PAYABLE_STATES.includes(state) || mayAlreadyBePaid(state)

const PAID_STATES: readonly BadgeState[] = [
  'lifetime',
  'active',
  'awaiting',
  'papersAgain',
  'pageActive',
]

/**
 * Whether no payment is due: the badge is active, paid or under review. False for `pageAwaiting`,
 * since a page may pay again.
 */
export const isBadgePaid = (facts: BadgeFacts): boolean => PAID_STATES.includes(badgeState(facts))

/** Whether photos of the ID must be sent along with the payment. */
export const requiresIdPhotos = (state: BadgeState, { hasIdPhotos }: BadgeFacts): boolean =>
  state === 'refused' || ((state === 'none' || state === 'expired') && !hasIdPhotos)

/** The review state of a person's ID photos. */
export type IdPhotosState = 'NONE' | 'PENDING' | 'RESUBMIT' | 'APPROVED'

export function idPhotosState({ isVerified, status }: BadgeFacts): IdPhotosState {
  if (isVerified) return 'APPROVED'
  if (isRefused(status)) return 'RESUBMIT'
  return status === 'PENDING' ? 'PENDING' : 'NONE'
}

interface Prices {
  currency: string
  monthlyAmount: number
  yearlyAmount: number
}

const cents = (amount: number) => Math.round(amount * 100)

export const planPrice = ({ monthlyAmount, yearlyAmount }: Prices, plan: VerificationPlan) =>
  plan === 'YEARLY' ? yearlyAmount : monthlyAmount

/** A plan's price in dollars, the wallet's currency. Unknown currencies are not converted. */
export function walletPrice(prices: Prices, plan: VerificationPlan): number {
  const price = planPrice(prices, plan)
  return toDollars(price, prices.currency) ?? price
}

const missingCents = (price: number, balances: number[]) =>
  balances.reduce((missing, balance) => missing - cents(balance), cents(price))

export const isCovered = (price: number, ...balances: number[]): boolean =>
  missingCents(price, balances) <= 0

/** How much to recharge to cover a price: at least one dollar, the smallest recharge. */
export const recommendedRecharge = (price: number, ...balances: number[]): number =>
  Math.max(100, missingCents(price, balances)) / 100

/** How much cheaper the yearly plan is than twelve monthly payments, in per cent. */
export function yearlySaving({ monthlyAmount, yearlyAmount }: Prices): number {
  if (!(monthlyAmount > 0)) return 0
  return Math.max(0, Math.round((1 - yearlyAmount / 12 / monthlyAmount) * 100))
}
