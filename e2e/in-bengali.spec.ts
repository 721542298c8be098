import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { openSettings } from './logIn'

/** Checks that all texts of a screen are Bengali, also placeholders and accessibility labels. */
async function expectBengali(page: Page, screen: string) {
  const screenView = page.getByTestId(screen)
  await expect(screenView).toBeVisible()
  const texts = await screenView.evaluate((view) => [
    view.textContent,
    ...[...view.querySelectorAll('[aria-label], [placeholder]')].flatMap((element) => [
      element.getAttribute('aria-label'),
      element.getAttribute('placeholder'),
    ]),
  ])
  expect(texts.join('\n')).toMatch(/[অ-হ]/)
  // The language switch on the first screen says "English" in English.
  const latinWords = texts.join('\n').match(/[a-z]{3,}/gi) ?? []
  expect(latinWords.filter((word) => word !== 'English')).toEqual([])
}

test('all screens from the first start to the tabs are in Bengali', async ({ page }) => {
  await page.goto('/')
  await page.getByRole('button', { name: 'বাংলা' }).click()
  await expectBengali(page, 'AuthOnboardingScreen')
  await page.getByRole('button', { name: 'শুরু করুন' }).click()
  await expectBengali(page, 'LoginScreen')

  await page.getByRole('link', { name: 'অ্যাকাউন্ট খুলুন' }).click()
  await expectBengali(page, 'RegisterScreen')
  const register = page.getByTestId('RegisterScreen')
  await register.getByLabel('মোবাইল নম্বর বা ইমেইল').fill('01712 345678')
  await register.getByLabel('পাসওয়ার্ড', { exact: true }).fill('kite-over-river')
  await register.getByLabel('পাসওয়ার্ড আবার লিখুন').fill('kite')
  await register.getByRole('button', { name: 'নিবন্ধন করুন' }).click()
  await expect(register.getByText('দুটি পাসওয়ার্ড মেলেনি!')).toBeVisible()
  await register.getByLabel('পাসওয়ার্ড আবার লিখুন').fill('kite-over-river')
  await register.getByRole('button', { name: 'নিবন্ধন করুন' }).click()

  await expectBengali(page, 'VerifyOtpScreen')
  await page.getByLabel('৬ সংখ্যার কোড').fill('১২৩৪৫৬')

  await expectBengali(page, 'ProfileSetupScreen')
  await page.getByLabel('পুরো নাম').fill('কামাল উদ্দিন')
  await page.getByRole('button', { name: 'জন্মতারিখ' }).click()
  const calendar = page.getByRole('dialog')
  await calendar.getByRole('textbox', { name: 'জন্মতারিখ' }).fill('2001-03-05')
  await calendar.getByRole('button', { name: 'নিশ্চিত করুন' }).click()
  await expect(page.getByRole('button', { name: 'জন্মতারিখ: ৫ মার্চ ২০০১' })).toBeVisible()
  await page.getByRole('button', { name: 'লিঙ্গ বেছে নিন' }).click()
  await page.getByRole('radio', { name: 'পুরুষ' }).click()
  await page.getByRole('button', { name: 'রক্তের গ্রুপ' }).click()
  await page.getByRole('radio', { name: 'AB+' }).click()
  await expectBengali(page, 'ProfileSetupScreen')
  await page.getByRole('button', { name: 'পরবর্তী' }).click()

  const people = page.getByTestId('ConnectionsListScreen')
  await expect(people.getByRole('tab', { name: 'সাজেশন', selected: true })).toBeVisible()
  await page.getByRole('button', { name: 'ফিরে যান' }).click()
  await expect(page.getByTestId('feed-list')).toBeVisible()
  await page.getByRole('tab', { name: 'প্রোফাইল' }).click()
  await expect(page.getByRole('heading', { name: 'কামাল উদ্দিন' })).toBeVisible()
  await openSettings(page, 'প্রোফাইল', 'সেটিংস')
  await page.getByRole('button', { name: 'যেসব ডিভাইসে লগইন আছে' }).click()
  await expect(page.getByText('এই ডিভাইস')).toBeVisible()
})

test('login errors are in Bengali', async ({ page, context }) => {
  await page.goto('/')
  await page.getByRole('button', { name: 'বাংলা' }).click()
  await page.getByRole('button', { name: 'শুরু করুন' }).click()
  const login = page.getByTestId('LoginScreen')
  await login.getByLabel('মোবাইল নম্বর বা ইমেইল').fill('01700000101')
  await login.getByLabel('পাসওয়ার্ড', { exact: true }).fill('tarnivel1')
  await context.setOffline(true)
  await login.getByRole('button', { name: 'লগইন' }).click()
  await expect(page.getByRole('alertdialog')).toContainText('ইন্টারনেট সংযোগ দেখে')
  await page.getByRole('button', { name: 'ঠিক আছে' }).click()

  await context.setOffline(false)
  await login.getByLabel('পাসওয়ার্ড', { exact: true }).fill('guess')
  await login.getByRole('button', { name: 'লগইন' }).click()
  await expect(page.getByRole('alertdialog')).toContainText('অ্যাকাউন্ট বা পাসওয়ার্ড ঠিক নয়।')
})
