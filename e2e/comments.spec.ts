import type { Page } from '@playwright/test'
import { expect, signIn, test } from './fixtures'

test.use({ signedInAs: 'u-nabila' })

const post = 'po-monsoon'
const list = (page: Page) => page.getByTestId('comment-list')
const field = (page: Page) => page.getByRole('textbox', { name: 'Comments' })
const send = (page: Page) => page.getByRole('button', { name: 'Send', exact: true }).click()
const row = (page: Page, text: string) =>
  list(page)
    .locator('[data-testid^="comment-"]')
    .filter({ has: page.getByText(text, { exact: true }) })
    .last()

async function openComments(page: Page, isAtFeed = false) {
  if (!isAtFeed) await page.goto('/')
  await page
    .getByTestId(`post-${post}`)
    .getByRole('button', { name: 'Comment', exact: true })
    .click()
  await expect(list(page)).toContainText('Ruma Begum')
}

test('two people talk under a post, each seeing the other live', async ({
  page,
  browser,
  backend,
}) => {
  // Two phones on one machine.
  test.slow()
  const other = await (await browser.newContext({ baseURL: backend.address })).newPage()
  await signIn(other, backend, 'u-arif')
  await Promise.all([openComments(page), openComments(other)])

  await field(page).fill('Whose umbrella is it?')
  await send(page)
  await expect(row(other, 'Whose umbrella is it?')).toContainText('Nabila Karim')
  await row(other, 'Whose umbrella is it?').getByRole('button', { name: 'Reply' }).click()
  await expect(field(other)).toBeFocused()
  await field(other).fill('Mine')
  await send(other)
  await row(page, 'Whose umbrella is it?').getByRole('button', { name: 'View 1 reply' }).click()
  await row(page, 'Mine').getByRole('button', { name: 'Like', exact: true }).click()
  await row(page, 'Mine')
    .getByRole('button', { name: /See who reacted/ })
    .click()
  await expect(page.getByTestId('comment-reactors')).toContainText('Nabila Karim')
  await page.keyboard.press('Escape')

  await row(page, 'Whose umbrella is it?').getByText('Whose umbrella is it?').click({ delay: 500 })
  await page.getByRole('button', { name: 'Delete' }).click()
  await page.getByRole('button', { name: 'Delete now' }).click()
  await expect(other.getByText('Whose umbrella is it?')).toHaveCount(0)
  await expect(list(page)).not.toContainText('Mine')
  await page.getByRole('button', { name: 'Close' }).first().click()
  await expect(list(page)).toHaveCount(0)
  await other.context().close()
})

test('the card counts along, and one comment stays one when the answer is lost', async ({
  page,
  backend,
}) => {
  await page.goto('/')
  const card = page.getByTestId(`post-${post}`)
  const count = async () => Number((await card.getByText(/\d+ comments/).innerText()).split(' ')[0])
  const before = await count()
  await openComments(page, true)
  const path = `/api/v1/posts/${post}/comments`
  await backend.fault({ method: 'POST', path, do: 'lost' })
  await field(page).fill('Only once, please')
  await send(page)
  await expect(row(page, 'Only once, please')).toContainText('Just now')
  await expect(list(page).getByText('Only once, please')).toHaveCount(1)
  await expect(field(page)).toHaveValue('')
  expect(await count()).toBe(before + 1)
})

test('a comment that is stored late stays, also while others come in', async ({
  page,
  backend,
}) => {
  await openComments(page)
  const path = `/api/v1/posts/${post}/comments`
  await backend.fault({ method: 'POST', path, do: 'hold', delayMs: 3000 })
  await field(page).fill('Slowly, slowly')
  await send(page)
  // The thread is asked for again meanwhile, and does not have it.
  await page.waitForResponse((reply) => reply.url().includes('/comments?page=1'))
  await expect(list(page).getByText('Slowly, slowly')).toHaveCount(1)
  await expect(async () => {
    await openComments(page)
    await expect(list(page).getByText('Slowly, slowly')).toHaveCount(1, { timeout: 1000 })
  }).toPass()
})

test('a comment that the server refuses goes back into the field', async ({ page, backend }) => {
  await openComments(page)
  const path = `/api/v1/posts/${post}/comments`
  await backend.fault({ method: 'POST', path, do: 'status', status: 403, message: 'Not here.' })
  await field(page).fill('Let me in')
  await send(page)
  await expect(page.getByText('Not here.')).toBeVisible()
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(field(page)).toHaveValue('Let me in')
  await expect(list(page)).not.toContainText('Let me in')
})

test('without a network it says so, and brings the comments once there is one', async ({
  page,
  backend,
}) => {
  const path = `/api/v1/posts/${post}/comments`
  await backend.fault({ method: 'GET', path, do: 'html', times: 0 })
  await page.goto('/')
  await page
    .getByTestId(`post-${post}`)
    .getByRole('button', { name: 'Comment', exact: true })
    .click()
  await expect(list(page)).toContainText("Couldn't load the comments")
  await backend.control('faults', {}, 'DELETE')
  await list(page).getByRole('button', { name: 'Retry' }).click()
  await expect(list(page)).toContainText('Ruma Begum')
})

test('a half-written comment waits for whoever closes the app', async ({ page }) => {
  await openComments(page)
  await field(page).fill('To be continued')
  await page.getByRole('button', { name: 'Close' }).first().click()
  await expect(list(page)).toHaveCount(0)
  await openComments(page)
  await expect(field(page)).toHaveValue('To be continued')
  await send(page)
  await expect(row(page, 'To be continued')).toBeVisible()
  await expect(field(page)).toHaveValue('')
})
