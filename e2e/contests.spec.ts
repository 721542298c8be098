import path from 'node:path'
import type { Page } from '@playwright/test'
import { expect, signIn, test } from './fixtures'
import { anotherPhone } from './logIn'

test.use({ permissions: ['camera', 'microphone'] })

const photo = (name: string) => path.join(__dirname, `../backend/media/files/photos/${name}.jpg`)

async function openContest(page: Page, title: string) {
  await page.getByRole('tab', { name: 'Contests', exact: true }).click()
  const list = page.getByTestId('ContestListScreen')
  await list.getByRole('link', { name: title }).last().click()
  return page.getByTestId('ContestDetailsScreen')
}

/** Fresh entries stand at the end. */
async function expectLastEntry(page: Page, name: string) {
  const ranking = page.getByTestId('contest-ranking')
  await expect(async () => {
    await ranking.evaluate((list) => list.scrollTo(0, list.scrollHeight))
    await expect(ranking.getByRole('link', { name })).toBeVisible({ timeout: 500 })
  }).toPass()
}

test('a photo enters a contest from its page, once, and a vote in the feed counts', async ({
  page,
  backend,
  browser,
}) => {
  await signIn(page, backend, 'u-rafiq')
  await page.goto('/')
  const contest = await openContest(page, 'Rain in Dhaka')
  const shot = page.waitForEvent('filechooser')
  await contest.getByRole('button', { name: 'Enter this contest' }).click()
  await (await shot).setFiles(photo('kites'))
  await page.getByRole('button', { name: 'Done', exact: true }).click()
  const composer = page.getByTestId('CreatePostScreen')
  await expect(composer.getByText('Rain in Dhaka')).toBeVisible()
  await composer.getByRole('button', { name: 'Post', exact: true }).click()
  await expect(page.getByTestId('feed-list')).toBeVisible()

  await page.getByRole('tab', { name: 'Contests', exact: true }).click()
  await expect(contest.getByText('Your place comes within the hour')).toBeVisible()
  await expectLastEntry(page, 'Rafiq Islam, 0 pts')
  await expect(contest.getByRole('button', { name: 'Enter this contest' })).toHaveCount(0)

  const nabila = await anotherPhone(browser, backend)
  await signIn(nabila, backend, 'u-nabila')
  await nabila.goto('/')
  const card = nabila
    .getByTestId('feed-list')
    .getByRole('article', { name: /Rafiq Islam/ })
    .first()
  await card.getByRole('button', { name: /Vote/ }).click()
  await openContest(nabila, 'Rain in Dhaka')
  await expectLastEntry(nabila, 'Rafiq Islam, 1 pts')
})
