import { BASE_URL } from '@/Core/Network'
import { recordOf, text } from '@/Core/readers'
import { settings } from '@/Core/settings'
import { send } from '@/Platform/network/http'
import { originOf } from '@/Platform/webPages/origin'

const ownOrigins = () =>
  [BASE_URL, ...settings.checkoutOrigins.split(',')]
    .map((address) => originOf(address.trim()))
    .filter(Boolean)

/**
 * What tells a checkout page who pays. Nothing for a page of anybody else: with the token they could
 * do all that the person can.
 */
export function tokenScript(address: string, token: string | null): string | undefined {
  if (!token || !ownOrigins().includes(originOf(address))) return undefined
  // "<" would end the script of a page that it is written into.
  const literal = JSON.stringify(token).replaceAll('<', '\\u003c')
  return `try {
    window.__TARNIVEL_AUTH_TOKEN__ = ${literal}
    if (window.dispatchEvent)
      window.dispatchEvent(new CustomEvent('tarnivel:token', { detail: { token: ${literal} } }))
  } catch (error) {}`
}

/** How a payment ended, as the service tells it. */
interface PaymentResult {
  /** "success", "pending" or "cancelled"; anything else is a failure. */
  result?: string
  message?: string
  paymentRef?: string
}

const RESULT = /<script id="tarnivel-payment-result" type="application\/json">([\s\S]*?)<\/script>/i
const TIME_LIMIT_MS = 15_000

const resultIn = recordOf<PaymentResult>({ result: text, message: text, paymentRef: text })

/** What the page says to which a payment has led; nothing when it cannot be read. */
export async function readPaymentResult(address: string): Promise<PaymentResult | undefined> {
  try {
    const page = await send({ method: 'GET', address, timeoutMs: TIME_LIMIT_MS })
    return resultIn(JSON.parse(RESULT.exec(page.text)?.[1] ?? ''))
  } catch (error) {
    console.warn('The result of a payment could not be read', error)
    return undefined
  }
}
