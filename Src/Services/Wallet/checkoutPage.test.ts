import { send } from '@/Platform/network/http'
import type { PageScript } from '@/Platform/webPages/HostedPage.types'
import { readPaymentResult, tokenScript } from './checkoutPage'

jest.mock('@/Core/settings', () => {
  const { settings } = jest.requireActual('@/Core/settings')
  const baseUrl = 'https://api.tarnivel.test'
  return { settings: { ...settings, baseUrl, checkoutOrigins: 'https://pay.tarnivel.test/' } }
})
jest.mock('@/Platform/network/http', () => ({ send: jest.fn() }))

it('hands the token only to the pages of the service, and has no script for a guest', () => {
  const ownOrigins = ['https://api.tarnivel.test', 'https://pay.tarnivel.test']
  expect(tokenScript('secret')?.origins).toEqual(ownOrigins)
  expect(tokenScript(null)).toBeUndefined()
})

it('hands the token over unchanged, whatever characters it has', () => {
  const tokens: unknown[] = []
  const page = { dispatchEvent: ({ detail }: CustomEvent) => tokens.push(detail.token) }
  const token = `a"'\\</script>\n\${x}`
  const { text } = tokenScript(token) as PageScript
  expect(text).not.toContain('</script>')
  new Function('window', text)(page)
  expect(page).toHaveProperty('__TARNIVEL_AUTH_TOKEN__', token)
  expect(tokens).toEqual([token])
})

const tag = '<script id="tarnivel-payment-result" type="application/json">'
it.each([
  [`<p>Hi</p>${tag}{"result":"success","paymentRef":"P1"}</script><script></script>`, 'success'],
  [
    `${tag.toUpperCase().replace('TARNIVEL-PAYMENT-RESULT', 'tarnivel-payment-result')}{"result":"pending"}</SCRIPT>`,
    'pending',
  ],
  [
    '<script type="application/json" id="tarnivel-payment-result">{"result":"success"}</script>',
    undefined,
  ],
  [`${tag}{"result":"","message":"Please wait."}</script>`, undefined],
  [`${tag}not json</script>`, undefined],
  ['<h1>Bad gateway</h1>', undefined],
])('reads the end of a payment from %s', async (text, result) => {
  jest.spyOn(console, 'warn').mockImplementation()
  jest.mocked(send).mockResolvedValueOnce({ status: 200, text, url: '' })
  expect((await readPaymentResult('https://api.tarnivel.test/return'))?.status).toBe(result)
})
