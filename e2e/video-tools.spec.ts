import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

test.beforeEach(async ({ page }) => {
  await page.goto('/gallery')
  await page.getByRole('button', { name: 'Video tools' }).click()
})

async function use(page: Page, tool: string) {
  await page.getByRole('button', { name: tool }).click()
}

/** Size and length of the edited video. Waits long: editing takes as long as playing the video. */
async function made(page: Page): Promise<{ width: number; height: number; durationSec: number }> {
  const answer = page.getByTestId('video-tools-answer')
  await expect(answer).toContainText('durationSec', { timeout: 20_000 })
  return JSON.parse((await answer.textContent()) ?? '')
}

const shareOfRed = (page: Page) =>
  page.getByRole('img', { name: 'Still' }).evaluate(async (image: HTMLImageElement) => {
    await image.decode()
    const canvas = Object.assign(document.createElement('canvas'), { width: 1, height: 1 })
    const context = canvas.getContext('2d') as CanvasRenderingContext2D
    context.drawImage(image, 0, 0, 1, 1)
    const [red = 0, green = 0, blue = 0] = context.getImageData(0, 0, 1, 1).data
    return red / (red + green + blue)
  })

test('a video can be trimmed, sped up and given a colour filter', async ({ page }) => {
  await use(page, 'Latest video')
  const whole = await made(page)
  expect(whole.durationSec).toBeGreaterThan(3)

  await use(page, 'Cut it')
  const screen = page.getByTestId('TrimScreen')
  await screen.getByRole('slider', { name: 'End' }).fill('2')
  await screen.getByRole('button', { name: 'Done' }).click()
  await expect(screen).toBeHidden({ timeout: 20_000 })
  const part = await made(page)
  expect(part.durationSec).toBeGreaterThan(1.7)
  expect(part.durationSec).toBeLessThan(2.6)
  expect(part.width / part.height).toBeCloseTo(whole.width / whole.height, 1)

  await use(page, 'Twice as fast')
  expect((await made(page)).durationSec).toBeLessThan(part.durationSec * 0.75)

  expect(await shareOfRed(page)).toBeLessThan(0.6)
  await use(page, 'Make it red')
  await made(page)
  expect(await shareOfRed(page)).toBeGreaterThan(0.7)
})

test('an error says that a video cannot be opened, and no videos are listed without permission', async ({
  page,
}) => {
  await use(page, 'Cut it')
  const answer = page.getByTestId('video-tools-answer')
  await expect(answer).toContainText('The video could not be opened.')
  await use(page, 'Make it smaller')
  await expect(answer).toContainText('The video could not be made smaller.')
  await page.evaluate(() => window.phone?.permission?.('videos', 'refused'))
  await use(page, 'Latest video')
  await expect(answer).toContainText('none')
})
