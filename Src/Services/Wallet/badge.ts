import type { VerificationPlan } from '@/Core/types'
import { inDollars } from './inDollars'
import type { PagePayment } from './pagePayments'

/** Where the badge of a person or page stands. */
export type BadgeState =
  /** A person whom the staff has given it for good. */
  | 'lifetime'
  | 'active'
  /** The money has come, and the staff looks at the papers. */
  | 'awaiting'
  /** The money has come, and the papers have to be sent again. */
  | 'papersAgain'
  /** A checkout is open, or its end is not known yet. */
  | 'paying'
  /** The papers were refused before anything was paid. */
  | 'refused'
  | 'expired'
  | 'none'
  | 'pageActive'
  /** The money for the badge of a page has come. Nobody but this phone knows of it. */
  | 'pageAwaiting'
  /** It may have come. */
  | 'pageUnclear'
  | 'pageNone'

export interface BadgeFacts {
  isPage: boolean
  isVerified: boolean
  isLifetime: boolean
  status: string
  subscription: string
  /** Both sides of the ID are with the service. */
  hasPapers: boolean
  /** Of a badge that is not there yet: what has become of a payment for it. */
  payment?: PagePayment['kind']
}

/** The staff wants other papers, whatever is paid. */
export const isRefused = (status: string) => status === 'REJECTED' || status === 'RESUBMIT'

/** The first row that holds. */
const rows: [BadgeState, (facts: BadgeFacts) => boolean][] = [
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
  rows.find(([, holds]) => holds(facts))?.[0] ?? 'none'

/** The staff wants other papers. */
export const asksAgain = (state: BadgeState): boolean =>
  state === 'refused' || state === 'papersAgain'

/** Paying now may be paying twice. */
export const mayBePaid = (state: BadgeState): state is 'pageAwaiting' | 'pageUnclear' =>
  state === 'pageAwaiting' || state === 'pageUnclear'

const PAYABLE: readonly BadgeState[] = ['refused', 'expired', 'none', 'pageNone']

/** Whether a plan can be chosen and paid. */
export const canPayBadge = (state: BadgeState): boolean =>
  PAYABLE.includes(state) || mayBePaid(state)

const PAID: readonly BadgeState[] = ['lifetime', 'active', 'awaiting', 'papersAgain', 'pageActive']

/** The badge is there, or only the staff has to act. */
export const isBadgePaid = (facts: BadgeFacts): boolean => PAID.includes(badgeState(facts))

/** Whether the payment has to bring photos of the ID. */
export const needsPapers = (state: BadgeState, { hasPapers }: BadgeFacts): boolean =>
  state === 'refused' || ((state === 'none' || state === 'expired') && !hasPapers)

/** How the papers of a person are looked upon. */
export type PapersState = 'NONE' | 'PENDING' | 'RESUBMIT' | 'APPROVED'

export function papersState({ isVerified, status }: BadgeFacts): PapersState {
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

/** What a plan takes from the wallet, which holds dollars. */
export function walletPrice(prices: Prices, plan: VerificationPlan): number {
  const price = planPrice(prices, plan)
  return inDollars(price, prices.currency) ?? price
}

const missingCents = (price: number, held: number[]) =>
  held.reduce((missing, sum) => missing - cents(sum), cents(price))

export const isCovered = (price: number, ...held: number[]): boolean =>
  missingCents(price, held) <= 0

/** What is missing to pay a plan: a dollar at least, since less cannot be recharged. */
export const recommendedTopup = (price: number, ...held: number[]): number =>
  Math.max(100, missingCents(price, held)) / 100

/** How many per cent cheaper a year is than twelve months. */
export function yearlySaving({ monthlyAmount, yearlyAmount }: Prices): number {
  if (!(monthlyAmount > 0)) return 0
  return Math.max(0, Math.round((1 - yearlyAmount / 12 / monthlyAmount) * 100))
}
