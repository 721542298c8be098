/*
 * Builds the HTML of the payment, help and result pages around one common frame. The payment page
 * is sent without title or amount: its script waits for the user's token, from a window variable
 * or an event, and the first one given wins. With it, the script loads the payment by GET and
 * shows the buttons. A pressed button posts its `value` as the action, so the values must match
 * `paymentActions`, and the browser then opens the returned path. The buttons are disabled during
 * the call and work again after an error.
 */
import type { Payment, PaymentResult } from './payments'

/**
 * Both arguments go into the page as they are, so `title` must be plain text without markup
 * characters and `body` finished HTML, with any script it needs. The styles serve all the pages:
 * `#sum` and the button rules matter to the payment page alone.
 */
const renderPage = (title: string, body: string) => `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<style>
  body { margin: 0; padding: 24px 20px; font: 16px/1.5 system-ui, sans-serif; color: #0f172a; background: #f8fafc }
  main { max-width: 420px; margin: 0 auto; padding: 24px; border-radius: 16px; background: #fff; box-shadow: 0 1px 3px #0f172a22 }
  h1 { margin: 0 0 4px; font-size: 20px }
  p { margin: 0 0 16px; color: #475569 }
  #sum { margin: 0 0 8px; font-size: 36px; font-weight: 700; color: #0f172a }
  button, a { display: block; box-sizing: border-box; width: 100%; margin-top: 10px; padding: 13px; border: 1px solid #cbd5e1; border-radius: 12px; font: inherit; text-align: center; color: #0f172a; background: #fff; text-decoration: none }
  button[value=pay] { border-color: #e2136e; color: #fff; background: #e2136e; font-weight: 600 }
  button:disabled { opacity: .5 }
  a { border: 0; color: #475569 }
</style>
<main>${body}</main>
`

/** The payment page. Shows the payment only when the app gives it the payer's token. */
export const renderPayPage = (ref: string, foreignHost: string) =>
  renderPage(
    'Checkout',
    `
<h1 id="title">Checkout</h1>
<div id="sum"></div>
<p id="who" role="status">Please open this page in the Tarnivel app.</p>
<div id="ways" hidden>
  <button value="pay">Pay</button>
  <button value="later">Pay, approval later</button>
  <button value="cancel">Cancel</button>
  <button value="fail">Fail</button>
</div>
<a href="http://${foreignHost}/pay/help">Help</a>
<script>
  const show = (id, text) => { document.getElementById(id).textContent = text }
  const buttons = document.querySelectorAll('button')
  let token
  const call = async (method, body) => {
    const reply = await fetch(location.origin + '/api/v1/pay/${ref}', {
      method,
      body: body && JSON.stringify(body),
      headers: { authorization: 'Bearer ' + token, 'content-type': 'application/json' },
    })
    const { success, message, responseObject } = await reply.json()
    if (!success) throw new Error(message)
    return responseObject
  }
  const meet = async (given) => {
    if (!given || token) return
    token = given
    try {
      const { title, amount, name } = await call('GET')
      show('title', title)
      show('sum', '$' + amount.toFixed(2))
      show('who', 'Paid by ' + name)
      document.getElementById('ways').hidden = false
    } catch (error) {
      show('who', error.message)
    }
  }
  for (const button of buttons)
    button.onclick = async () => {
      for (const one of buttons) one.disabled = true
      try {
        const { returnTo } = await call('POST', { action: button.value })
        location.href = location.origin + returnTo
      } catch (error) {
        show('who', error.message)
        for (const one of buttons) one.disabled = false
      }
    }
  addEventListener('tarnivel:token', ({ detail }) => meet(detail.token))
  meet(window.__TARNIVEL_AUTH_TOKEN__)
</script>`,
  )

/** A page on another origin, which shows whether the app wrongly gives it the user's token. */
export const helpPage = renderPage(
  'Help',
  `
<h1>Help</h1>
<p id="told">This page does not know who you are.</p>
<script>
  const tell = () => { document.getElementById('told').textContent = 'This page got your token.' }
  if (window.__TARNIVEL_AUTH_TOKEN__) tell()
  addEventListener('tarnivel:token', tell)
</script>`,
)

/**
 * The type demands a text for each result, so a new `PaymentResult` does not compile until it has
 * one here.
 */
const messages: Record<PaymentResult, string> = {
  success: 'Your payment has arrived.',
  pending: 'Your payment has arrived and is waiting for approval.',
  cancelled: 'You have cancelled the payment. Nothing was charged.',
  failed: 'The payment did not go through. Nothing was charged.',
}

/** The page after a payment: its result as a text for the user and as JSON for the app. */
export function renderResultPage(payment: Payment | undefined) {
  // An unknown reference and a payment that has not ended yet both have no result, and both are
  // shown as failed.
  const result = payment?.result ?? 'failed'
  // This goes into a script element as JSON, so a message must not contain a closing script tag,
  // which would cut the JSON short. For an unknown payment `paymentRef` is undefined, and
  // `JSON.stringify` leaves it out.
  const response = { result, message: messages[result], paymentRef: payment?.id }
  return renderPage(
    'Payment',
    `
<p>${messages[result]}</p>
<script id="tarnivel-payment-result" type="application/json">${JSON.stringify(response)}</script>`,
  )
}
