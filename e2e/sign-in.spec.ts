import type { Browser, Page } from '@playwright/test'
import { type Backend, expect, test } from './fixtures'

/** A phone on which the slides of the first run have been seen. */
async function openSignIn(page: Page) {
  await page.addInitScript(() => {
    const key = 'tarnivel-auth/isFirstTime'
    if (!localStorage.getItem(key)) localStorage.setItem(key, '{"isFirstTime":false}')
  })
  await page.goto('/')
  await expect(page.getByTestId('LoginScreen')).toBeVisible()
}

async function signIn(page: Page, identifier: string, password = 'tarnivel1') {
  await page.getByLabel('Mobile number or email').fill(identifier)
  await page.getByLabel('Password', { exact: true }).fill(password)
  await page.getByRole('button', { name: 'Login', exact: true }).click()
}

const expectTabs = (page: Page) => expect(page.getByTestId('feed-list')).toBeVisible()

async function anotherPhone(browser: Browser, backend: Backend): Promise<Page> {
  const context = await browser.newContext({ baseURL: backend.address })
  return context.newPage()
}

for (const identifier of [' nabila.k@tarnivel.test', '01700 000101']) {
  test(`signs in as "${identifier}" and is still signed in after a restart`, async ({ page }) => {
    await openSignIn(page)
    await signIn(page, identifier)
    await expectTabs(page)
    await page.reload()
    await expectTabs(page)
  })
}

test('says what is wrong and keeps what was typed', async ({ page, context }) => {
  await openSignIn(page)
  const dialog = page.getByRole('alertdialog')
  const says = async (title: string, message: string | RegExp) => {
    await expect(dialog).toContainText(title)
    await expect(dialog).toContainText(message)
    await dialog.getByRole('button', { name: 'OK' }).click()
    await expect(dialog).toBeHidden()
  }

  await signIn(page, '0170000010')
  await says('Invalid Input', 'Please enter a valid email or BD phone number')
  await signIn(page, '01700000101', 'guess')
  await says('Login Error', 'The account or the password is wrong.')
  await context.setOffline(true)
  await signIn(page, '01700000101')
  await says('Login Error', 'Check your internet connection')
  await context.setOffline(false)

  await expect(page.getByLabel('Mobile number or email')).toHaveValue('01700000101')
  await page.getByRole('button', { name: 'Login', exact: true }).click()
  await expectTabs(page)
})

test('two quick presses send one sign-in', async ({ page, backend }) => {
  await backend.fault({ path: '/api/v1/auth/login', do: 'late', delayMs: 500, times: 0 })
  await openSignIn(page)
  let sent = 0
  page.on('request', (request) => {
    if (request.url().endsWith('/auth/login')) sent += 1
  })
  await page.getByLabel('Mobile number or email').fill('01700000101')
  await page.getByLabel('Password', { exact: true }).fill('tarnivel1')
  await page.getByRole('button', { name: 'Login', exact: true }).dblclick()
  await expectTabs(page)
  expect(sent).toBe(1)
})

test.describe('on a new phone', () => {
  test('the old phone approves live and the new one goes on to the tabs', async ({
    page,
    browser,
    backend,
  }) => {
    await openSignIn(page)
    await signIn(page, 'tanvir.h@tarnivel.test')
    await expectTabs(page)

    const newPhone = await anotherPhone(browser, backend)
    await openSignIn(newPhone)
    await signIn(newPhone, 'tanvir.h@tarnivel.test')
    await expect(newPhone.getByText('Status: PENDING')).toBeVisible()

    const question = page.getByRole('alertdialog', { name: 'Approve new login' })
    await question.getByRole('button', { name: 'Approve' }).click()
    await expectTabs(newPhone)
    await newPhone.reload()
    await expectTabs(newPhone)
    await newPhone.context().close()
  })

  test('a denied login stays outside and can prove itself later', async ({
    page,
    browser,
    backend,
  }) => {
    await openSignIn(page)
    await signIn(page, 'tanvir.h@tarnivel.test')
    await expectTabs(page)

    const newPhone = await anotherPhone(browser, backend)
    await openSignIn(newPhone)
    await signIn(newPhone, 'tanvir.h@tarnivel.test')
    await page.getByRole('alertdialog').getByRole('button', { name: 'Deny' }).click()
    await expect(newPhone.getByText('Status: DENIED')).toBeVisible()

    await newPhone.getByRole('link', { name: 'Go back' }).click()
    await expect(newPhone.getByLabel('Mobile number or email')).toHaveValue(
      'tanvir.h@tarnivel.test',
    )
    // Asking again is a new request, which the old phone may review with its details.
    await newPhone.getByRole('button', { name: 'Login', exact: true }).click()
    await page.getByRole('alertdialog').getByRole('button', { name: 'Review' }).click()
    await page.getByRole('dialog').getByRole('button', { name: 'Approve login' }).click()
    await expectTabs(newPhone)
    await newPhone.context().close()
  })

  test('an approval that came while the phone was away is not missed', async ({
    page,
    browser,
    backend,
  }) => {
    await openSignIn(page)
    await signIn(page, 'tanvir.h@tarnivel.test')
    await expectTabs(page)

    const newPhone = await anotherPhone(browser, backend)
    await openSignIn(newPhone)
    await signIn(newPhone, 'tanvir.h@tarnivel.test')
    await expect(newPhone.getByText('Status: PENDING')).toBeVisible()
    await newPhone.context().setOffline(true)
    await page.getByRole('alertdialog').getByRole('button', { name: 'Approve' }).click()
    await expect(page.getByRole('alertdialog')).toBeHidden()
    await newPhone.context().setOffline(false)
    await expectTabs(newPhone)
    await newPhone.context().close()
  })
})

test('signs this device out where the devices are listed', async ({ page }) => {
  await openSignIn(page)
  await signIn(page, '01700000101')
  await expectTabs(page)
  await page.getByRole('tab', { name: 'Profile' }).click()
  await page.getByRole('button', { name: "Where you're logged in" }).click()
  const devices = page.getByTestId('DeviceSecurityScreen')
  await expect(devices.getByText("Nabila's tablet")).toBeVisible()
  await devices.getByRole('button', { name: 'Logout' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Logout' }).click()
  await expect(page.getByTestId('LoginScreen')).toBeVisible()
  await page.reload()
  await expect(page.getByTestId('LoginScreen')).toBeVisible()
  // The device has lost the account's trust.
  await signIn(page, '01700000101')
  await expect(page.getByTestId('DeviceApprovalWaitScreen')).toBeVisible()
})
