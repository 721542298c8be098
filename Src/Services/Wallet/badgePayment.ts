import {
  beforeSending,
  getApiErrorFallbackMessage,
  isRefusal,
  RequestError,
  sanitizeApiErrorMessage,
} from '@/Core/Network'
import type { VerificationPlan } from '@/Core/types'
import type { IdPhotos } from '@/Services/Users/idPhotos'
import { createVerificationCheckout } from '@/Services/Users/verification'
import { isBadgePaid } from './badge'
import { type ActingPage, loadBadge } from './badgeSubject'

interface BadgeOrder {
  plan: VerificationPlan
  page?: ActingPage
  /** Otherwise on a page of the service. */
  fromWallet: boolean
  photos?: IdPhotos
}

/** Where to pay; nothing when all is paid. */
type BadgePayment = { checkoutUrl?: string }

/**
 * Pays the badge, once: what an earlier try or another phone has paid already shows in how the badge
 * stands, and is not paid again.
 */
export async function payBadge(order: BadgeOrder): Promise<BadgePayment> {
  const { plan, page, fromWallet, photos } = order
  if (isBadgePaid(await beforeSending(loadBadge(page)))) return {}
  try {
    const { paymentMode, checkoutUrl } = await createVerificationCheckout({
      plan,
      useWallet: fromWallet,
      pageId: page && (page.page_id ?? page.id),
      photos,
    })
    if (paymentMode === 'wallet') return {}
    if (checkoutUrl) return { checkoutUrl }
    throw new RequestError(getApiErrorFallbackMessage(502), 502)
  } catch (error) {
    if (isRefusal(error)) throw error
    const now = await loadBadge(page).catch(() => undefined)
    if (now && isBadgePaid(now)) return {}
    throw error
  }
}

/** The server's words for a wallet that holds too little, in whichever language they are shown. */
export const isShortOfMoney = (message: string): boolean =>
  message === sanitizeApiErrorMessage('Not enough available balance in wallet.') ||
  /available balance in wallet|recharge from our website fast/i.test(message)
