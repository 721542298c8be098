import { randomBytes } from 'node:crypto'
import type { FastifyReply } from 'fastify'
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { Records } from '../frame/records'
import { originOf } from '../frame/urls'
import { defineData } from '../state/serverState'
import { helpPage, renderPayPage, renderResultPage } from './payPages'

const paymentActions = ['pay', 'later', 'cancel', 'fail'] as const
type PaymentAction = (typeof paymentActions)[number]

/** How a payment ended. "pending": it was paid, but the staff has to approve it. */
export type PaymentResult = 'success' | 'pending' | 'cancelled' | 'failed'

const resultByAction: Record<PaymentAction, PaymentResult> = {
  pay: 'success',
  later: 'pending',
  cancel: 'cancelled',
  fail: 'failed',
}

export type Payment = {
  /** The payment reference. It is the last part of the payment page's URL. */
  id: string
  payer: number
  cents: number
  /** What is paid for, such as "Wallet recharge". */
  title: string
  /** Path of the page that the payment page opens at the end. */
  returnPath: string
  result?: PaymentResult
  /** Applies the result: on success, it grants what was paid for. */
  settle(result: PaymentResult): void
}

const paymentsOf = defineData(() => new Records<Payment>('payment'))

const PAYMENT_TIMEOUT_MS = 15 * 60_000

/**
 * Creates a payment page for the caller. `settle` runs once: when a button there is pressed, or
 * when a timeout or `cancelOpenPayments` cancels the payment.
 */
export function openPayment(call: Call, payment: Omit<Payment, 'id' | 'payer' | 'result'>) {
  const { state, me } = call
  const id = `PAY-${randomBytes(4).toString('hex').toUpperCase()}`
  const created = paymentsOf(state).add({ ...payment, id, payer: me.id })
  // Cancel the payment if no button is pressed in time, for example because its page was closed.
  state.runLater(PAYMENT_TIMEOUT_MS, () => finishPayment(created, 'cancelled'))
  const origin = originOf(call.request.headers)
  return {
    paymentReference: id,
    checkoutUrl: `${origin}/pay/${id}`,
    returnUrlPrefix: origin + payment.returnPath,
  }
}

function finishPayment(payment: Payment, result: PaymentResult) {
  if (payment.result) return
  payment.result = result
  payment.settle(result)
}

/** Cancels the caller's payments of one kind that are still open. */
export function cancelOpenPayments({ state, me }: Call, returnPath: string) {
  for (const payment of paymentsOf(state).all())
    if (payment.payer === me.id && payment.returnPath === returnPath)
      finishPayment(payment, 'cancelled')
}

export const returnPaths = {
  topup: '/api/v1/wallet/topup/return',
  badge: '/api/v1/users/verification/checkout/return',
  campaign: '/api/v1/ads/checkout/return',
}

/** The payment page links its help at another origin: the other name of this machine. */
export function registerPaymentRoutes(server: ApiServer) {
  const findPayment = (ref: unknown) => paymentsOf(server.state).get(String(ref))

  const sendPage = (reply: FastifyReply, html: string) =>
    reply.type('text/html; charset=utf-8').header('cache-control', 'no-store').send(html)

  server.http.get('/pay/help', async (_request, reply) => sendPage(reply, helpPage))
  server.http.get<{ Params: { ref: string } }>('/pay/:ref', async (request, reply) =>
    sendPage(
      reply,
      renderPayPage(findPayment(request.params.ref).id, swapLocalHost(request.headers.host)),
    ),
  )

  server.get('/pay/:ref', (call) => {
    const { id, payer, cents, title, result } = findPayment(call.param('ref'))
    if (payer !== call.me.id) throw new HttpError(403, 'This payment is for somebody else.')
    return { id, title, amount: cents / 100, name: call.me.name, result }
  })

  server.post('/pay/:ref', (call) => {
    const payment = findPayment(call.param('ref'))
    if (payment.payer !== call.me.id) throw new HttpError(403, 'This payment is for somebody else.')
    const action = call.choice('action', paymentActions)
    if (!action) throw new HttpError(400, 'Please choose how the payment ends.')
    finishPayment(payment, resultByAction[action])
    return { returnTo: `${payment.returnPath}?ref=${payment.id}` }
  })

  for (const path of Object.values(returnPaths))
    server.http.get<{ Querystring: { ref?: string } }>(path, async (request, reply) =>
      sendPage(reply, renderResultPage(paymentsOf(server.state).find(request.query.ref))),
    )
}

/** Swaps localhost and 127.0.0.1: the same server, but for a browser another origin. */
const swapLocalHost = (host = '') =>
  host.startsWith('127.0.0.1')
    ? host.replace('127.0.0.1', 'localhost')
    : host.replace('localhost', '127.0.0.1')
