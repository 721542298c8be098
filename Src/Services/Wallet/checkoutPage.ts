import { BASE_URL } from '@/Core/Network'
import { filled, oneOf } from '@/Core/readers'
import { isRecord } from '@/Core/records'
import { settings } from '@/Core/settings'
import { send } from '@/Platform/network/http'
import type { PageScript } from '@/Platform/webPages/HostedPage.types'
import { originOf } from '@/Platform/webPages/origin'

const ownOrigins = () =>
  [BASE_URL, ...settings.checkoutOrigins.split(',')]
    .map((address) => originOf(address.trim()))
    .filter(Boolean)

/**
 * What tells the service's own pages who pays, wherever a payment begins. No page of anybody else's:
 * with the token they could do all that the person can.
 */
export function tokenScript(token: string | null): PageScript | undefined {
  if (!token) return undefined
  // "<" would end the script of a page that it is written into.
  const literal = JSON.stringify(token).replaceAll('<', '\\u003c')
  const text = `try {
    window.__TARNIVEL_AUTH_TOKEN__ = ${literal}
    if (window.dispatchEvent)
      window.dispatchEvent(new CustomEvent('tarnivel:token', { detail: { token: ${literal} } }))
  } catch (error) {}`
  return { text, origins: ownOrigins() }
}

/** How a payment ended. "pending": the money has come, and somebody has to approve it. */
export type PaymentEnd = 'success' | 'pending' | 'cancelled' | 'failed'

/** The same in the words of the service. */
export interface PaymentResult {
  result: PaymentEnd
  message?: string
  paymentRef?: string
}

const RESULT = /<script id="tarnivel-payment-result" type="application\/json">([\s\S]*?)<\/script>/i
const TIME_LIMIT_MS = 15_000

const endIn = oneOf<PaymentEnd>('success', 'pending', 'cancelled')

/** What the page says to which a payment has led; nothing when it cannot be read. */
export async function readPaymentResult(address: string): Promise<PaymentResult | undefined> {
  try {
    const page = await send({ method: 'GET', address, timeoutMs: TIME_LIMIT_MS })
    const raw: unknown = JSON.parse(RESULT.exec(page.text)?.[1] ?? '')
    if (!isRecord(raw)) return undefined
    const { result, message, paymentRef } = raw
    return {
      result: endIn(result) ?? 'failed',
      message: filled(message),
      paymentRef: filled(paymentRef),
    }
  } catch (error) {
    console.warn('The result of a payment could not be read', error)
    return undefined
  }
}
