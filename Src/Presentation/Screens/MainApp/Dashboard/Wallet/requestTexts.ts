import type { TranslateFunction } from '@/Presentation/Translations/keys'
import { rechargeStatus } from '@/Services/Wallet/recharges'
import type { PayoutMethod, PayoutType, RechargeRequest } from '@/Services/Wallet/records'

type Translate = TranslateFunction<'homeScreen'>

interface StatusWithNote {
  status?: string
  note?: string
}

/** The status of a recharge with a note: the staff's or, for some statuses, the app's own. */
export function describeRecharge(recharge: RechargeRequest, t: Translate): StatusWithNote {
  const { source, rawStatus, adminNote } = recharge
  const status = rechargeStatus(recharge)
  if (status === 'CONFIRMING') return { status, note: adminNote ?? t('wallet.recharge.confirming') }
  const awaitsStaff = status === 'PENDING' && source === 'HOSTED' && rawStatus === 'PAID'
  return { status, note: adminNote ?? (awaitsStaff ? t('wallet.recharge.paid') : undefined) }
}

const TYPES: readonly string[] = ['BKASH', 'NAGAD', 'ROCKET', 'BANK']

export const typeName = (type: string | undefined, t: Translate): string =>
  type && TYPES.includes(type) ? t(`wallet.methods.types.${type as PayoutType}`) : (type ?? '')

export const methodTitle = ({ label, bankName, type }: PayoutMethod, t: Translate): string =>
  label ?? bankName ?? typeName(type, t)

const joinParts = (...parts: (string | undefined)[]) => parts.filter(Boolean).join(' · ')

export function methodSubtitle(method: PayoutMethod): string {
  const { type, accountNumber, branchName, district, accountName } = method
  return type === 'BANK'
    ? joinParts(accountNumber, branchName, district)
    : joinParts(accountNumber, accountName)
}

/** More details of a payout account, such as the bank and its routing number. */
export function methodDetails(method: PayoutMethod, t: Translate): string {
  const { type, accountName: name, bankName, routingNumber: number, providerName } = method
  if (type !== 'BANK') return typeName(providerName, t)
  return joinParts(
    name && t('wallet.methods.holder', { name }),
    bankName && t('wallet.methods.bank', { name: bankName }),
    number && t('wallet.methods.routing', { number }),
  )
}
