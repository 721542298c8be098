import { expect, test } from './fixtures'
import { expectFeed } from './logIn'

test.use({ signedInAs: 'u-nabila' })

const settingsPath = 'records/world/1'
const storeUrl = 'https://store.tarnivel.test/app'

test('an update can be postponed, but not if the installed version is too old', async ({
  page,
  backend,
}) => {
  await backend.control(settingsPath, { latestVersion: '99.0', storeUrl }, 'PATCH')
  await page.goto('/')
  const offer = page.getByRole('dialog', { name: 'Update Available' })
  await offer.getByRole('button', { name: 'Later' }).click()
  await expect(offer).toBeHidden()
  await expectFeed(page)

  await backend.control(
    settingsPath,
    { minimumVersion: '99.0', message: 'Please get 99.' },
    'PATCH',
  )
  await page.reload()
  const demand = page.getByRole('dialog', { name: 'Update Required' })
  await expect(demand).toContainText('Please get 99.')
  await expect(demand.getByRole('button', { name: 'Later' })).toHaveCount(0)
  await demand.getByRole('button', { name: 'Update' }).click()
  expect(await page.evaluate(() => window.phone?.opened)).toEqual([storeUrl])
  await expect(demand).toBeVisible()
})

test('the app cannot be used in a country where it is not available', async ({ page, backend }) => {
  await backend.control(settingsPath, { enabled: true, viewerCountryAllowed: false }, 'PATCH')
  await page.goto('/')
  const notice = page.getByRole('dialog', { name: 'Not in your country yet' })
  await expect(notice).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(notice).toBeVisible()
})
