import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

test.use({ signedInAs: 'u-nabila' })

const card = (page: Page, key: string) => page.getByTestId(`post-${key}`)
const press = (page: Page, key: string, name: string) =>
  card(page, key).getByRole('button', { name, exact: true }).click()

async function choose(page: Page, key: string, item: string) {
  await press(page, key, 'More options')
  await page.getByRole('button', { name: item, exact: true }).click()
}

test('a reaction is there again after the next start', async ({ page }) => {
  await page.goto('/')
  await expect(card(page, 'po-monsoon')).toContainText('1284 reactions')
  await press(page, 'po-monsoon', 'Love')
  await expect(card(page, 'po-monsoon')).toContainText('1285 reactions')
  await page.reload()
  await expect(card(page, 'po-monsoon')).toContainText('1285 reactions')
  await expect(
    card(page, 'po-monsoon').getByRole('button', { name: 'Love', exact: true }),
  ).toHaveAttribute('aria-pressed', 'true')
})

test('a saved post can be taken out again', async ({ page }) => {
  await page.goto('/')
  await choose(page, 'po-monsoon', 'Save post')
  await expect(page.getByRole('status')).toContainText('Post saved')
  await choose(page, 'po-monsoon', 'Remove saved post')
  await expect(page.getByRole('status')).toContainText('Removed from saved posts')
})

test('a post that the server keeps comes back to its place', async ({ page, backend }) => {
  const path = '/api/v1/posts/*'
  await backend.fault({ method: 'DELETE', path, do: 'status', status: 503 })
  await page.goto('/')
  const own = card(page, 'po-river')
  await own.scrollIntoViewIfNeeded()
  await choose(page, 'po-river', 'Delete post')
  await expect(page.getByRole('status')).toContainText('Could not delete the post')
  await expect(own).toBeVisible()

  await choose(page, 'po-river', 'Delete post')
  await expect(own).toHaveCount(0)
  await page.reload()
  await expect(card(page, 'po-monsoon')).toBeVisible()
  await expect(own).toHaveCount(0)
})
