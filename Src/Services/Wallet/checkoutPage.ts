import { BASE_URL } from '@/Core/Network'
import { enumParser, nonEmptyText } from '@/Core/parsers'
import { isRecord } from '@/Core/records'
import { settings } from '@/Core/settings'
import { send } from '@/Platform/network/http'
import type { PageScript } from '@/Platform/webPages/HostedPage.types'
import { originOf } from '@/Platform/webPages/origin'

const trustedOrigins = () =>
  [BASE_URL, ...settings.checkoutOrigins.split(',')]
    .map((url) => originOf(url.trim()))
    .filter(Boolean)

/**
 * A script that hands the person's token to the service's own checkout pages. Other origins must
 * not get the token: with it they could do anything in the person's name.
 */
export function tokenScript(token: string | null): PageScript | undefined {
  if (!token) return undefined
  // Escape "<": a "</script>" in the token would end the script element that holds this text.
  const literal = JSON.stringify(token).replaceAll('<', '\\u003c')
  const text = `try {
    window.__TARNIVEL_AUTH_TOKEN__ = ${literal}
    if (window.dispatchEvent)
      window.dispatchEvent(new CustomEvent('tarnivel:token', { detail: { token: ${literal} } }))
  } catch (error) {}`
  return { text, origins: trustedOrigins() }
}

/** The result of a payment. "pending": paid, but the staff still has to approve it. */
export type PaymentStatus = 'success' | 'pending' | 'cancelled' | 'failed'

/** What the service's result page says about a payment. */
export interface PaymentResult {
  /** Missing if the page does not know the result yet. */
  status?: PaymentStatus
  message?: string
  paymentRef?: string
}

const RESULT_SCRIPT =
  /<script id="tarnivel-payment-result" type="application\/json">([\s\S]*?)<\/script>/i
const TIME_LIMIT_MS = 15_000

const parseStatus = enumParser<PaymentStatus>('success', 'pending', 'cancelled', 'failed')

/** Reads the result page to which a checkout redirected; `undefined` if it cannot be read. */
export async function readPaymentResult(url: string): Promise<PaymentResult | undefined> {
  try {
    const page = await send({ method: 'GET', url, timeoutMs: TIME_LIMIT_MS })
    const raw: unknown = JSON.parse(RESULT_SCRIPT.exec(page.text)?.[1] ?? '')
    if (!isRecord(raw)) return undefined
    const { result, message, paymentRef } = raw
    return {
      status: parseStatus(result),
      message: nonEmptyText(message),
      paymentRef: nonEmptyText(paymentRef),
    }
  } catch (error) {
    console.warn('The result of a payment could not be read', error)
    return undefined
  }
}
