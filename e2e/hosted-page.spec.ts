import { expect, test } from './fixtures'

/** A web page that shows which token the app had set before the page's first script ran. */
const pageHtml = (html: string) => `<!doctype html><body>
  <script>document.write('Given: ' + (window.givenToken || 'nothing'))</script>${html}`

test('a checkout gets the token on each page of its own site only, and its return URL is not opened', async ({
  page,
  baseURL,
}) => {
  const foreignUrl = (baseURL ?? '').replace(/localhost|127\.0\.0\.1/, (name) =>
    name === 'localhost' ? '127.0.0.1' : 'localhost',
  )
  const pages: Record<string, string> = {
    '/pay/gallery': pageHtml('<form method="post" action="/pay/next"><button>Pay</button></form>'),
    '/pay/next': pageHtml(`<a href="${foreignUrl}/pay/help">Help</a>
      <button onclick="location.href = '/pay/return?ref=1'">Done</button>`),
    '/pay/help': pageHtml(' Help'),
  }
  await page.route('**/pay/**', (route) =>
    route.fulfill({
      contentType: 'text/html',
      body: pages[new URL(route.request().url()).pathname] ?? 'The end was opened',
    }),
  )
  await page.goto('/gallery')
  await page.getByRole('button', { name: 'Hosted page' }).click()
  await page.getByRole('button', { name: 'Open the checkout' }).click()
  const checkout = page.frameLocator('[data-testid="hosted-page"] iframe')
  await expect(checkout.locator('body')).toContainText('Given: secret')
  await checkout.getByRole('button', { name: 'Pay' }).click()
  await expect(checkout.getByRole('link', { name: 'Help' })).toBeVisible()
  await expect(checkout.locator('body')).toContainText('Given: secret')

  await checkout.getByRole('button', { name: 'Done' }).click()
  await expect(page.getByTestId('hosted-page-log')).toHaveText('loaded, loaded, back')
  await checkout.getByRole('link', { name: 'Help' }).click()
  await expect(checkout.locator('body')).toContainText('Given: nothing Help')
})
