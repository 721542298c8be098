import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { openLogin } from './logIn'

const password = 'kite-over-river'

async function register(page: Page, identifier: string) {
  await openLogin(page)
  await page.getByRole('link', { name: 'Create an account' }).click()
  const screen = page.getByTestId('RegisterScreen')
  await screen.getByLabel('Mobile number or email').fill(identifier)
  await screen.getByLabel('Password', { exact: true }).fill(password)
  await screen.getByLabel('Confirm password').fill(password)
  await screen.getByRole('button', { name: 'Register' }).click()
}

const codeField = (page: Page) => page.getByLabel('6-digit code')
const pressConfirm = (page: Page) =>
  page.getByRole('button', { name: 'Confirm', exact: true }).click()

async function closeDialog(page: Page, text: string) {
  const dialog = page.getByRole('alertdialog')
  await expect(dialog).toContainText(text)
  await dialog.getByRole('button', { name: 'OK' }).click()
  await expect(dialog).toBeHidden()
}

test('a user can register with a number and a code, and the password is neither stored nor logged', async ({
  page,
}) => {
  const logged: string[] = []
  page.on('console', (message) => logged.push(message.text()))
  await register(page, '01712 345678')

  await expect(page.getByTestId('VerifyOtpScreen')).toContainText('+8**********78')
  await page.keyboard.type('99999')
  await pressConfirm(page)
  await closeDialog(page, 'Enter 6 digit OTP')
  // The sixth digit submits the code.
  await page.keyboard.type('9')
  await closeDialog(page, 'This code is wrong or too old.')
  await expect(codeField(page)).toHaveValue('')
  await expect(codeField(page)).toBeFocused()

  const stored = await page.evaluate(() =>
    JSON.stringify([location.href, history.state, { ...localStorage }, { ...sessionStorage }]),
  )
  expect([stored, ...logged].join('\n')).not.toContain(password)

  // The whole text message may be pasted or filled in by the phone.
  await codeField(page).fill('Tarnivel: your code is 123456. Valid for 5 minutes.')
  await expect(page.getByTestId('ProfileSetupScreen')).toBeVisible()
})

test('a user can still enter the code after the app was closed', async ({ page }) => {
  await register(page, '০১৭১২ ৩৪৫৬৭৮')
  await expect(codeField(page)).toBeVisible()
  await page.reload()
  await expect(page.getByTestId('VerifyOtpScreen')).toContainText('+8**********78')
  await page.getByLabel('Password', { exact: true }).last().fill(password)
  await codeField(page).fill('123456')
  await expect(page.getByTestId('ProfileSetupScreen')).toBeVisible()
})

test('registering with an existing account leads to the login screen', async ({ page }) => {
  await register(page, 'nabila.k@tarnivel.test')
  const dialog = page.getByRole('alertdialog')
  await expect(dialog).toContainText('already exists')
  await dialog.getByRole('button', { name: 'Login' }).click()
  const login = page.getByTestId('LoginScreen')
  await expect(login.getByLabel('Mobile number or email')).toHaveValue('nabila.k@tarnivel.test')
})

test('a code whose response was lost can be submitted again', async ({ page, backend }) => {
  await backend.fault({ path: '/api/v1/auth/signup-v2/verify-otp', do: 'lost' })
  await register(page, 'mitu@tarnivel.test')
  await codeField(page).fill('123456')
  await closeDialog(page, 'temporarily unavailable')
  await expect(codeField(page)).toHaveValue('123456')
  await pressConfirm(page)
  await expect(page.getByTestId('ProfileSetupScreen')).toBeVisible()
})

test('a new code can be requested after a minute, also if the app was in the background', async ({
  page,
}) => {
  await page.clock.install()
  await register(page, 'mitu@tarnivel.test')
  await expect(page.getByText('You can ask for a new code in 0:59')).toBeVisible()
  await page.clock.fastForward(30_000)
  await expect(page.getByText('You can ask for a new code in 0:2')).toBeVisible()
  await page.clock.fastForward(30_000)
  const request = page.waitForRequest('**/auth/signup-v2/check')
  await page.getByRole('link', { name: 'Send the code again' }).click()
  expect((await request).postDataJSON()).toEqual({ email: 'mitu@tarnivel.test', password })
  await expect(page.getByText('You can ask for a new code in')).toBeVisible()
})
