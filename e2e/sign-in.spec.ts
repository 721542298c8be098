import type { Browser, Page } from '@playwright/test'
import { type Backend, expect, test } from './fixtures'
import {
  anotherPhone,
  expectFeed,
  logIn,
  openDevices,
  openLogin,
  openSettings,
  typePin,
} from './logIn'

for (const identifier of [' nabila.k@tarnivel.test', '01700 000101']) {
  test(`signs in as "${identifier}" and is still signed in after a restart`, async ({ page }) => {
    await openLogin(page)
    await logIn(page, identifier)
    await expectFeed(page)
    await page.reload()
    await expectFeed(page)
  })
}

test('a failed login says what is wrong and keeps the entries', async ({ page, context }) => {
  await openLogin(page)
  const dialog = page.getByRole('alertdialog')
  const expectError = async (title: string, message: string | RegExp) => {
    await expect(dialog).toContainText(title)
    await expect(dialog).toContainText(message)
    await dialog.getByRole('button', { name: 'OK' }).click()
    await expect(dialog).toBeHidden()
  }

  await logIn(page, '0170000010')
  await expect(page.getByText('Please enter a valid email or')).toBeVisible()
  await logIn(page, '01700000101', 'guess')
  await expectError('Login Error', 'The account or the password is wrong.')
  await context.setOffline(true)
  await logIn(page, '01700000101')
  await expectError('Login Error', 'Check your internet connection')
  await context.setOffline(false)

  await expect(page.getByLabel('Mobile number or email')).toHaveValue('01700000101')
  await page.getByRole('button', { name: 'Login', exact: true }).click()
  await expectFeed(page)
})

test('two quick presses send one sign-in', async ({ page, backend }) => {
  await backend.fault({ path: '/api/v1/auth/login', do: 'late', delayMs: 500, times: 0 })
  await openLogin(page)
  let loginCount = 0
  page.on('request', (request) => {
    if (request.url().endsWith('/auth/login')) loginCount += 1
  })
  await page.getByLabel('Mobile number or email').fill('01700000101')
  await page.getByLabel('Password', { exact: true }).fill('tarnivel1')
  await page.getByRole('button', { name: 'Login', exact: true }).dblclick()
  await expectFeed(page)
  expect(loginCount).toBe(1)
})

/** Signs in on the old phone, then tries to sign in on a new one, which needs an approval. */
async function logInOnNewPhone(page: Page, browser: Browser, backend: Backend): Promise<Page> {
  await openLogin(page)
  await logIn(page, 'tanvir.h@tarnivel.test')
  await expectFeed(page)
  const newPhone = await anotherPhone(browser, backend)
  await openLogin(newPhone)
  await logIn(newPhone, 'tanvir.h@tarnivel.test')
  return newPhone
}

test.describe('on a new phone', () => {
  test('the login continues as soon as the old phone approves it', async ({
    page,
    browser,
    backend,
  }) => {
    const newPhone = await logInOnNewPhone(page, browser, backend)
    await expect(newPhone.getByText('Status: PENDING')).toBeVisible()

    const question = page.getByRole('alertdialog', { name: 'Approve new login' })
    await question.getByRole('button', { name: 'Approve' }).click()
    await expectFeed(newPhone)
    await newPhone.reload()
    await expectFeed(newPhone)
    await newPhone.context().close()
  })

  test('a denied login is refused, but can be approved at the next attempt', async ({
    page,
    browser,
    backend,
  }) => {
    const newPhone = await logInOnNewPhone(page, browser, backend)
    await page.getByRole('alertdialog').getByRole('button', { name: 'Deny' }).click()
    await expect(newPhone.getByText('Status: DENIED')).toBeVisible()

    await newPhone.getByRole('link', { name: 'Go back' }).click()
    await expect(newPhone.getByLabel('Mobile number or email')).toHaveValue(
      'tanvir.h@tarnivel.test',
    )
    // Another login attempt is a new request, which the old phone can review in detail.
    await newPhone.getByRole('button', { name: 'Login', exact: true }).click()
    await page.getByRole('alertdialog').getByRole('button', { name: 'Review' }).click()
    await page.getByRole('dialog').getByRole('button', { name: 'Approve login' }).click()
    await expectFeed(newPhone)
    await newPhone.context().close()
  })

  test('an approval given while the new phone was offline is not missed', async ({
    page,
    browser,
    backend,
  }) => {
    const newPhone = await logInOnNewPhone(page, browser, backend)
    await expect(newPhone.getByText('Status: PENDING')).toBeVisible()
    await newPhone.context().setOffline(true)
    await page.getByRole('alertdialog').getByRole('button', { name: 'Approve' }).click()
    await expect(page.getByRole('alertdialog')).toBeHidden()
    await newPhone.context().setOffline(false)
    await expectFeed(newPhone)
    await newPhone.context().close()
  })

  test('an approval given while the app was closed counts for the next login', async ({
    page,
    browser,
    backend,
  }) => {
    const newPhone = await anotherPhone(browser, backend)
    await openLogin(page)
    await logIn(page, 'tanvir.h@tarnivel.test')
    await expectFeed(page)
    // Close the app on the old phone too: it must ask for the approval when it is opened again.
    await page.goto('about:blank')
    await openLogin(newPhone)
    await logIn(newPhone, 'tanvir.h@tarnivel.test')
    await expect(newPhone.getByText('Status: PENDING')).toBeVisible()
    await newPhone.goto('about:blank')

    await page.goto('/')
    await page.getByRole('alertdialog').getByRole('button', { name: 'Approve' }).click()
    await expect(page.getByRole('alertdialog')).toBeHidden()
    await openLogin(newPhone)
    await logIn(newPhone, 'tanvir.h@tarnivel.test')
    await expectFeed(newPhone)
    await newPhone.context().close()
  })

  test('says if nobody approved in time, and keeps waiting if the status cannot be loaded', async ({
    page,
    browser,
    backend,
  }) => {
    const newPhone = await logInOnNewPhone(page, browser, backend)

    const statusPath = '/api/v1/auth/device-approvals/*/status'
    const refresh = newPhone.getByRole('button', { name: 'Refresh approval status' })
    const message = 'Ask again later.'
    await backend.fault({ path: statusPath, do: 'status', status: 400, message, times: 0 })
    await refresh.click()
    await expect(newPhone.getByText(message)).toBeVisible()
    await expect(newPhone.getByText('Status: PENDING')).toBeVisible()

    const body = { success: true, responseObject: { status: 'EXPIRED' } }
    await backend.control('faults', {}, 'DELETE')
    await backend.fault({ path: statusPath, do: 'status', status: 200, body })
    await refresh.click()
    await expect(newPhone.getByText('Nobody approved this login in time.')).toBeVisible()
    await newPhone.context().close()
  })
})

test('a user can log out in the list of devices, and then needs an approval to log in again', async ({
  page,
}) => {
  await openLogin(page)
  await logIn(page, '01700000101')
  await expectFeed(page)
  await openDevices(page)
  const devices = page.getByTestId('DeviceSecurityScreen')
  await expect(devices.getByText("Nabila's tablet")).toBeVisible()
  await devices.getByRole('button', { name: 'Logout' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Logout' }).click()
  await expect(page.getByTestId('LoginScreen')).toBeVisible()
  await page.reload()
  await expect(page.getByTestId('LoginScreen')).toBeVisible()
  // Signing out here also removes the device, so the next login needs an approval.
  await logIn(page, '01700000101')
  await expect(page.getByTestId('DeviceApprovalWaitScreen')).toBeVisible()
})

test('a user can sign in with Google, also after cancelling the choice of an account', async ({
  page,
}) => {
  await openLogin(page)
  const google = page.getByRole('button', { name: 'Continue With Google' })
  await google.click()
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click()
  await expect(page.getByRole('alertdialog')).toBeHidden()
  await google.click()
  await page.getByRole('dialog').getByRole('button', { name: 'Farzana' }).click()
  await expectFeed(page)
})

test.describe('signing out', () => {
  test.use({ signedInAs: 'u-nabila' })

  const logOut = async (page: Page) => {
    await openSettings(page)
    await page.getByRole('button', { name: 'Logout' }).click()
    await page.getByRole('alertdialog').getByRole('button', { name: 'Logout' }).click()
    await expect(page.getByTestId('LoginScreen')).toBeVisible()
  }

  test('leaves no data of the person on the phone, and "Back" does not return to their screens', async ({
    page,
  }) => {
    await page.goto('/')
    await expectFeed(page)
    await logOut(page)
    await page.keyboard.press('Escape')
    await expect(page.getByTestId('LoginScreen')).toBeVisible()
    await expect(page.getByTestId('ProfileScreen')).toHaveCount(0)
    const stored = await page.evaluate(() => JSON.stringify(localStorage))
    expect(stored).not.toMatch(/nabila/i)

    await logIn(page, 'farzana.a@tarnivel.test')
    await typePin(page, '135790')
    await page.getByRole('alertdialog').getByRole('button', { name: 'Deny' }).click()
    await page.getByRole('tab', { name: 'Profile' }).click()
    await expect(page.getByRole('heading', { name: 'Farzana Akter' })).toBeVisible()
  })

  test('works without a network', async ({ page, context }) => {
    await page.goto('/')
    // Opened before going offline: in a browser the profile's code is loaded over the network.
    await page.getByRole('tab', { name: 'Profile' }).click()
    await expect(page.getByTestId('ProfileScreen')).toBeVisible()
    await context.setOffline(true)
    await logOut(page)
  })
})

test.describe('a session that the server ends', () => {
  test.use({ signedInAs: 'u-nabila' })

  test('is refreshed silently if only its access token has expired', async ({ page, backend }) => {
    await page.goto('/')
    await expectFeed(page)
    await backend.control('expire', { person: 'u-nabila', what: 'access' })
    await openDevices(page)
    await expect(page.getByText("Nabila's tablet")).toBeVisible()
    await expect(page.getByRole('alertdialog')).toBeHidden()
  })

  test('opens the login screen at once, with the reason', async ({ page, backend }) => {
    await page.goto('/')
    await expectFeed(page)
    await backend.control('expire', { person: 'u-nabila', what: 'all' })
    await expect(page.getByRole('alertdialog')).toContainText('You have been logged out')
    await page.getByRole('button', { name: 'OK' }).click()
    await expect(page.getByTestId('LoginScreen')).toBeVisible()
  })
})
