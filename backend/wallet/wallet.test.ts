/*
 * Tests wallets, withdrawals, recharges and badge payments through the routes of a test server,
 * mostly as Nabila. One server serves all the tests, and a reset before each test brings back the
 * sample data, so each one can count on the same starting balances. Those are 45 dollars to spend
 * and 38.40 dollars of earnings to withdraw. The API speaks in dollars, while the seed data is in
 * cents.
 */
import { startTestServer, type TestServer } from '../testClient'

let client: TestServer
beforeAll(async () => {
  client = await startTestServer()
})
beforeEach(() => client.reset())
afterAll(() => client.close())

type Caller = Awaited<ReturnType<TestServer['signIn']>>
const photo = (name: string) => new File([new Uint8Array([1])], name, { type: 'image/jpeg' })
const form = (fields: Record<string, string | File>) => {
  const formData = new FormData()
  for (const [name, value] of Object.entries(fields)) formData.set(name, value)
  return formData
}
const idPhotos = { national_id_front: photo('front.jpg'), national_id_back: photo('back.jpg') }
/**
 * Changes a record as staff, without a signed-in caller. The tests pass "last" as the id to reach
 * the record that was just made. It needs `client`, so call it only inside a test.
 */
const staff = (kind: string, id: string, fields: object) =>
  client.send('PATCH', `/control/records/${kind}/${id}`, fields)

/**
 * With an empty `page` the query is left out, and the reply is about the caller's own wallet.
 */
const available = async (call: Caller, page = '') =>
  (await call('GET', `/wallet/overview${page && `?pageId=${page}`}`)).result.balance.available
const earnings = async (call: Caller) =>
  (await call('GET', '/wallet/earnings')).result.balance.available
const badge = async (call: Caller) => {
  const { user } = (await call('GET', '/auth/me')).result
  return [user.verification_status, user.verification_subscription_state, user.is_verified]
}
/** Presses a button of a payment page and returns the result that the app reads afterwards. */
const press = async (call: Caller, checkoutUrl: string, action: string) => {
  // The last part of the checkout address is the reference that the payment route expects.
  const ref = checkoutUrl.split('/').pop()
  const { returnTo } = (await call('POST', `/pay/${ref}`, { action })).result
  const { body } = await client.send('GET', returnTo)
  // The `s` flag lets the match run over line breaks, and the lazy group stops at the first
  // closing tag.
  const result = /<script id="tarnivel-payment-result" type="application\/json">(.*?)<\/script>/s
  // A page without this script gives undefined instead of an error, so the comparison in the test
  // fails with a readable message.
  return JSON.parse(result.exec(body)?.[1] ?? '{}').result
}

test('the balances of the sample wallet match its transactions and the earnings of its posts', async () => {
  const nabila = await client.signIn('u-nabila')
  const { items, hasMore } = (await nabila('GET', '/wallet/transactions?limit=100')).result
  // Adds up the transactions of some types in cents. The API gives amounts without a sign, so the
  // direction decides it. Each amount is rounded because a dollar fraction times 100 can be
  // slightly off a whole cent.
  const cents = (types: string[]) =>
    items
      .filter(({ type }: { type: string }) => types.includes(type))
      .reduce(
        (sum: number, { direction, amount }: { direction: string; amount: number }) =>
          sum + Math.round(amount * 100) * (direction === 'CREDIT' ? 1 : -1),
        0,
      )
  // The 30 are 9 earnings, 5 approved recharges, 5 ad entries, 9 withdrawals and 2 returns.
  expect([items.length, hasMore]).toEqual([30, false])
  expect(cents(['TOPUP', 'AD_SPEND'])).toBe(4500)
  // 16040 earned - 18000 withdrawn + 5800 returned = 3840 cents.
  expect(cents(['CREATOR_EARNING', 'WITHDRAWAL'])).toBe(3840)
  expect([await available(nabila), await earnings(nabila)]).toEqual([45, 38.4])

  const posts = (await nabila('GET', '/wallet/earnings/posts')).result.items
  const earned = posts.reduce(
    (sum: number, { totalEarning }: { totalEarning: number }) =>
      sum + Math.round(totalEarning * 100),
    0,
  )
  // The posts have to account for all 16040 cents, so an earning in the seeded wallet must change
  // together with the earnings of the posts.
  expect(earned).toBe(cents(['CREATOR_EARNING']))
})

test('a withdrawal takes the money at once, and gives it back once when it is declined', async () => {
  const nabila = await client.signIn('u-nabila')
  const [method] = (await nabila('GET', '/wallet/overview')).result.methods
  const requestWithdrawal = (amount: number, payoutMethodId = method.id, call = nabila) =>
    call('POST', '/wallet/withdrawals', { amount, payoutMethodId })
  // 9 dollars is below the minimum of 10, and 39 is more than the 38.40 earned.
  expect((await requestWithdrawal(9)).status).toBe(400)
  expect((await requestWithdrawal(39)).status).toBe(400)
  // The method belongs to Nabila, so for Farzana it counts as not found, although the amount
  // itself is allowed.
  expect((await requestWithdrawal(20, method.id, await client.signIn('u-farzana'))).status).toBe(
    404,
  )
  expect(await earnings(nabila)).toBe(38.4)

  // The fee is 2 percent: 2000 cents less 40 leave 1960. It shows in `netAmount` only, and the
  // full 20 dollars leave the earnings.
  expect((await requestWithdrawal(20)).result).toMatchObject({
    amount: 20,
    netAmount: 19.6,
    status: 'PENDING',
  })
  // The first request left 18.40 dollars although it is still pending, so the same amount no
  // longer fits.
  expect((await requestWithdrawal(20)).status).toBe(400)
  expect(await earnings(nabila)).toBe(18.4)
  await staff('withdrawal', 'last', { status: 'REJECTED', adminNote: 'Wrong name.' })
  // The status does not change this time, so no money is returned. A second return would make the
  // balance 58.40.
  await staff('withdrawal', 'last', { status: 'REJECTED' })
  expect(await earnings(nabila)).toBe(38.4)
  const [notice] = (await nabila('GET', '/notifications')).result
  expect(notice.type).toBe('WITHDRAWAL_REJECTED')
})

test('a recharge is credited only once, and only its payer can pay it', async () => {
  const [nabila, arif] = [await client.signIn('u-nabila'), await client.signIn('u-arif')]
  const open = async (amount: number, call = nabila) =>
    (await call('POST', '/wallet/topup/checkout', { amount })).result?.checkoutUrl
  // Half a dollar and 101 dollars are refused for Nabila. Arif is refused even for 5 dollars.
  expect([await open(0.5), await open(101), await open(5, arif)]).toEqual([
    undefined,
    undefined,
    undefined,
  ])

  const paid = await open(5.5)
  expect((await arif('POST', `/pay/${paid.split('/').pop()}`, { action: 'pay' })).status).toBe(403)
  expect(await press(nabila, paid, 'pay')).toBe('success')
  // Cancelling after paying changes nothing: the recharge stays successful and the 5.50 dollars
  // stay in the balance, 45 + 5.50 = 50.50.
  expect(await press(nabila, paid, 'cancel')).toBe('success')
  expect(await available(nabila)).toBe(50.5)

  expect(await press(nabila, await open(10), 'cancel')).toBe('cancelled')
  expect(await press(nabila, await open(10), 'later')).toBe('pending')
  expect(await available(nabila)).toBe(50.5)
  // "last" is the recharge left open with "later". Approving it twice adds its 10 dollars once,
  // which gives 60.50.
  await staff('recharge', 'last', { status: 'APPROVED' })
  await staff('recharge', 'last', { status: 'APPROVED' })
  expect(await available(nabila)).toBe(60.5)
})

test('a badge is paid from the wallet, waits for new papers, and comes with the approval', async () => {
  const nabila = await client.signIn('u-nabila')
  const buy = (fields: Record<string, string | File>) =>
    nabila('POST', '/users/verification/checkout', form({ useWallet: 'true', ...fields }))
  // The first purchase for a person needs the photos of the identity card.
  expect((await buy({ plan: 'MONTHLY' })).status).toBe(400)
  const unpaid = await buy({ plan: 'YEARLY', ...idPhotos })
  expect(unpaid.body.message).toBe('Not enough available balance in wallet.')
  expect(await badge(nabila)).toEqual(['NONE', 'NONE', false])

  const paid = await buy({ plan: 'MONTHLY', ...idPhotos })
  expect(paid.result).toEqual({ paymentMode: 'wallet', status: 'PENDING_APPROVAL' })
  // The monthly plan costs 4.99 dollars, taken when the badge is bought and not when it is
  // approved: 45 - 4.99 = 40.01.
  expect(await available(nabila)).toBe(40.01)
  await staff('person', 'u-nabila', { verification_status: 'RESUBMIT' })
  await nabila('POST', '/users/verification', form(idPhotos))
  expect(await badge(nabila)).toEqual(['PENDING', 'PENDING_APPROVAL', false])
  await staff('person', 'u-nabila', { verification_status: 'VERIFIED' })
  expect(await badge(nabila)).toEqual(['VERIFIED', 'ACTIVE', true])

  // A renewal of a verified person needs no photos and is active at once, without another
  // approval.
  const renewed = await buy({ plan: 'MONTHLY' })
  expect(renewed.result.status).toBe('ACTIVE')
})

test('a cancelled or failed badge payment leaves the badge as it was, also after one left open', async () => {
  const nabila = await client.signIn('u-nabila')
  const open = async () => {
    const body = form({ plan: 'YEARLY', ...idPhotos })
    return (await nabila('POST', '/users/verification/checkout', body)).result.checkoutUrl
  }
  // This checkout is never finished. Its pending state must not be what a later cancelled payment
  // goes back to.
  await open()
  expect(await badge(nabila)).toEqual(['NONE', 'PENDING_PAYMENT', false])
  for (const action of ['cancel', 'fail']) {
    await press(nabila, await open(), action)
    expect(await badge(nabila)).toEqual(['NONE', 'NONE', false])
  }
  await press(nabila, await open(), 'pay')
  expect(await badge(nabila)).toEqual(['PENDING', 'PENDING_APPROVAL', false])
})

test('the money of a page is for those with full access, and pays for its badge', async () => {
  const [nabila, tanvir] = [await client.signIn('u-nabila'), await client.signIn('u-tanvir')]
  for (const path of ['overview', 'transactions', 'recharge'])
    expect((await tanvir('GET', `/wallet/${path}?pageId=pg-rannaghor`)).status).toBe(403)
  expect(await available(nabila, 'pg-baranda')).toBe(2)

  const buy = (fields: Record<string, string>) =>
    nabila(
      'POST',
      '/users/verification/checkout',
      form({ plan: 'MONTHLY', pageId: 'pg-baranda', ...fields }),
    )
  // The page has only 2 dollars, less than the 4.99 of a monthly plan.
  expect((await buy({ useWallet: 'true' })).status).toBe(400)
  await press(nabila, (await buy({})).result.checkoutUrl, 'pay')
  // The badge was paid through the hosted checkout, so the page's balance is still 2 dollars.
  expect((await nabila('GET', '/pages/pg-baranda')).result).toMatchObject({
    is_verified: true,
    wallet_balance: 2,
  })
  // Nabila paid, but the badge belongs to the page, so her own state must not change.
  expect(await badge(nabila)).toEqual(['NONE', 'NONE', false])
})
