import { expect, test } from './fixtures'

test.use({ signedInAs: 'u-nabila' })

test("the open app follows the phone's dark mode", async ({ page }) => {
  await page.goto('/')
  const name = page.getByText('Tanvir Hossain').first()
  await expect(name).toHaveCSS('color', 'rgb(0, 0, 0)')
  await page.emulateMedia({ colorScheme: 'dark' })
  await expect(name).toHaveCSS('color', 'rgb(255, 255, 255)')
})
