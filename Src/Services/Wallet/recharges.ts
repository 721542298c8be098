import { serverNow } from '@/Core/Network'
import { type PaymentStatus, readPaymentResult } from './checkoutPage'
import type { RechargeRequest } from './records'
import { getMyRechargeRequests } from './wallet'

const usesCheckoutPage = ({ source }: RechargeRequest) => source === 'HOSTED'

/**
 * The status to show for a recharge. If it goes through a checkout page, `rawStatus` tells how far
 * the payment has come, until the staff approves or declines it.
 */
export function rechargeStatus(recharge: RechargeRequest): string | undefined {
  const { rawStatus, status } = recharge
  if (status === 'APPROVED' || status === 'DECLINED') return status
  if (usesCheckoutPage(recharge) && rawStatus === 'INITIATED') return 'CONFIRMING'
  return usesCheckoutPage(recharge) && rawStatus === 'PAID' ? 'PENDING' : status
}

const LIST_LIMIT = 20

/** The sum of the latest recharges that the staff still has to approve, in dollars. */
export async function fetchPendingTotal(): Promise<number> {
  const { rows } = await getMyRechargeRequests({ limit: LIST_LIMIT })
  const cents = rows
    .filter((recharge) => rechargeStatus(recharge) === 'PENDING')
    .reduce((sum, { amount = 0 }) => sum + Math.round(amount * 100), 0)
  return cents / 100
}

const PAYMENT_STATUSES: Record<string, PaymentStatus> = {
  APPROVED: 'success',
  PENDING: 'pending',
  DECLINED: 'failed',
}
/** Longer than any checkout page stays open: an older recharge belongs to another payment. */
const MAX_CHECKOUT_MS = 60 * 60_000

/**
 * The result of a recharge of `amount` dollars whose checkout redirected to `url`. If that page
 * has no result, looks in the recharge history; `undefined` if the result is unknown.
 */
export async function readRechargeResult(
  url: string,
  amount: number,
): Promise<PaymentStatus | undefined> {
  const page = await readPaymentResult(url)
  if (page?.status) return page.status
  const { rows } = await getMyRechargeRequests({ limit: LIST_LIMIT }).catch(() => ({ rows: [] }))
  const match = rows.find(
    (recharge) =>
      usesCheckoutPage(recharge) &&
      recharge.amount === amount &&
      Date.parse(recharge.createdAt ?? '') > serverNow() - MAX_CHECKOUT_MS,
  )
  return match && PAYMENT_STATUSES[rechargeStatus(match) ?? '']
}
