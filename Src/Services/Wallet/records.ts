import {
  listParser,
  nonEmptyText,
  type Parser,
  parseId,
  parseNumber,
  recordParser,
  withDefaults,
} from '@/Core/parsers'
import type { Id } from '@/Core/types'
import { parseTime } from '@/Services/timestamps'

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
export const isTrue: Parser<boolean> = (value) => value === true

/** The number of followers needed to earn, if the server does not send it. */
export const DEFAULT_MINIMUM = { minimumFollowers: 5000 }

const parseMonetization = withDefaults(
  recordParser<MonetizationStatus>({
    enabled: isTrue,
    eligible: isTrue,
    followers: parseNumber,
    minimumFollowers: parseNumber,
    revenueSharePercent: parseNumber,
    isWarning: isTrue,
    isRestricted: isTrue,
    restrictionReason: nonEmptyText,
    warningMessage: nonEmptyText,
    restrictedMessage: nonEmptyText,
  }),
  DEFAULT_MINIMUM,
)

const parsePayoutMethod = recordParser<PayoutMethod>(
  {
    id: parseId,
    type: nonEmptyText,
    label: nonEmptyText,
    accountName: nonEmptyText,
    accountNumber: nonEmptyText,
    providerName: nonEmptyText,
    bankName: nonEmptyText,
    branchName: nonEmptyText,
    routingNumber: nonEmptyText,
    district: nonEmptyText,
    isDefault: isTrue,
  },
  ['id', 'accountNumber'],
)

const parseOverview = recordParser<WalletOverview>(
  {
    balance: recordParser<WalletBalance>({
      available: parseNumber,
      lifetimeRecharged: parseNumber,
      lifetimeSpent: parseNumber,
      lifetimeEarned: parseNumber,
    }),
    methods: listParser(parsePayoutMethod),
    monetization: parseMonetization,
  },
  ['balance'],
)

export const parseWalletOverview: Parser<WalletOverview> = (value) => {
  const overview = parseOverview(value)
  return overview && { ...overview, methods: overview.methods ?? [] }
}

export const parseTransaction = recordParser<WalletTransaction>(
  {
    transactionRef: nonEmptyText,
    direction: nonEmptyText,
    type: nonEmptyText,
    description: nonEmptyText,
    amount: parseNumber,
    createdAt: parseTime,
  },
  ['transactionRef'],
)

export const parseWithdrawal = recordParser<WithdrawalRequest>(
  {
    id: parseId,
    amount: parseNumber,
    netAmount: parseNumber,
    payoutMethod: recordParser({ label: nonEmptyText, accountNumber: nonEmptyText }),
    requestRef: nonEmptyText,
    adminNote: nonEmptyText,
    status: nonEmptyText,
    createdAt: parseTime,
  },
  ['id'],
)

export const parseRecharge = recordParser<RechargeRequest>(
  {
    id: parseId,
    source: nonEmptyText,
    rawStatus: nonEmptyText,
    status: nonEmptyText,
    amount: parseNumber,
    method: nonEmptyText,
    requestRef: nonEmptyText,
    transactionId: nonEmptyText,
    adminNote: nonEmptyText,
    createdAt: parseTime,
  },
  ['id'],
)
