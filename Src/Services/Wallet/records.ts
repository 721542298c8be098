import { filled, id, listOf, number, type Reader, recordOf, withDefaults } from '@/Core/readers'
import type { Id } from '@/Core/types'
import { isoTime } from '@/Services/timestamps'

/** Amounts in dollars. A missing one is unknown, not zero. */
interface WalletBalance {
  /** What can be spent. Earnings have a balance of their own. */
  available?: number
  lifetimeRecharged?: number
  lifetimeSpent?: number
  lifetimeEarned?: number
}

/** Whether a person or page may earn from what they post. */
export interface MonetizationStatus {
  enabled?: boolean
  eligible?: boolean
  followers?: number
  minimumFollowers: number
  revenueSharePercent?: number
  /** After a warning, earning continues; a restriction stops it. */
  isWarning?: boolean
  isRestricted?: boolean
  restrictionReason?: string
  warningMessage?: string
  restrictedMessage?: string
}

export type PayoutType = 'BKASH' | 'NAGAD' | 'ROCKET' | 'BANK'

export interface NewPayoutMethod {
  type: PayoutType
  label?: string
  accountName?: string
  accountNumber: string
  providerName?: string
  bankName?: string
  branchName?: string
  routingNumber?: string
  district?: string
  isDefault: boolean
}

export interface PayoutMethod extends Omit<NewPayoutMethod, 'type' | 'isDefault'> {
  id: Id
  type?: string
  isDefault?: boolean
}

export interface WalletOverview {
  balance: WalletBalance
  methods: PayoutMethod[]
  monetization?: MonetizationStatus
}

export interface WalletTransaction {
  transactionRef: string
  /** "CREDIT" is money in, everything else money out. */
  direction?: string
  type?: string
  description?: string
  amount?: number
  createdAt?: string
}

export interface WithdrawalRequest {
  id: Id
  amount?: number
  netAmount?: number
  payoutMethod?: { label?: string; accountNumber?: string }
  requestRef?: string
  adminNote?: string
  status?: string
  createdAt?: string
}

export interface RechargeRequest {
  id: Id
  /** "HOSTED" for a checkout; anything else is a transfer that the staff confirms. */
  source?: string
  /** How far a checkout has come: "INITIATED", "PAID" or "SETTLED". */
  rawStatus?: string
  status?: string
  amount?: number
  method?: string
  requestRef?: string
  transactionId?: string
  adminNote?: string
  createdAt?: string
}

/** False for all but `true`, even for "true" and 1: nothing about money should rest on a guess. */
export const yes: Reader<boolean> = (value) => value === true

/** The number of followers needed to earn, if the server does not send it. */
export const USUAL_MINIMUM = { minimumFollowers: 5000 }

const monetizationIn = withDefaults(
  recordOf<MonetizationStatus>({
    enabled: yes,
    eligible: yes,
    followers: number,
    minimumFollowers: number,
    revenueSharePercent: number,
    isWarning: yes,
    isRestricted: yes,
    restrictionReason: filled,
    warningMessage: filled,
    restrictedMessage: filled,
  }),
  USUAL_MINIMUM,
)

const payoutMethodIn = recordOf<PayoutMethod>(
  {
    id,
    type: filled,
    label: filled,
    accountName: filled,
    accountNumber: filled,
    providerName: filled,
    bankName: filled,
    branchName: filled,
    routingNumber: filled,
    district: filled,
    isDefault: yes,
  },
  ['id', 'accountNumber'],
)

const overviewIn = recordOf<WalletOverview>(
  {
    balance: recordOf<WalletBalance>({
      available: number,
      lifetimeRecharged: number,
      lifetimeSpent: number,
      lifetimeEarned: number,
    }),
    methods: listOf(payoutMethodIn),
    monetization: monetizationIn,
  },
  ['balance'],
)

export const walletOverviewIn: Reader<WalletOverview> = (value) => {
  const overview = overviewIn(value)
  return overview && { ...overview, methods: overview.methods ?? [] }
}

export const transactionIn = recordOf<WalletTransaction>(
  {
    transactionRef: filled,
    direction: filled,
    type: filled,
    description: filled,
    amount: number,
    createdAt: isoTime,
  },
  ['transactionRef'],
)

export const withdrawalIn = recordOf<WithdrawalRequest>(
  {
    id,
    amount: number,
    netAmount: number,
    payoutMethod: recordOf({ label: filled, accountNumber: filled }),
    requestRef: filled,
    adminNote: filled,
    status: filled,
    createdAt: isoTime,
  },
  ['id'],
)

export const rechargeIn = recordOf<RechargeRequest>(
  {
    id,
    source: filled,
    rawStatus: filled,
    status: filled,
    amount: number,
    method: filled,
    requestRef: filled,
    transactionId: filled,
    adminNote: filled,
    createdAt: isoTime,
  },
  ['id'],
)
