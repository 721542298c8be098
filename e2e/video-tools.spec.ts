import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

test.beforeEach(async ({ page }) => {
  await page.goto('/gallery')
  await page.getByRole('button', { name: 'Video tools' }).click()
})

async function pressTool(page: Page, tool: string) {
  await page.getByRole('button', { name: tool }).click()
}

/** Size and length of the edited video. Waits long: editing takes as long as playing the video. */
async function editedVideo(
  page: Page,
): Promise<{ width: number; height: number; durationSec: number }> {
  const result = page.getByTestId('video-tools-answer')
  await expect(result).toContainText('durationSec', { timeout: 20_000 })
  return JSON.parse((await result.textContent()) ?? '')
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
  await pressTool(page, 'Latest video')
  const original = await editedVideo(page)
  expect(original.durationSec).toBeGreaterThan(3)

  await pressTool(page, 'Cut it')
  const screen = page.getByTestId('TrimScreen')
  await screen.getByRole('slider', { name: 'End' }).fill('2')
  await screen.getByRole('button', { name: 'Done' }).click()
  await expect(screen).toBeHidden({ timeout: 20_000 })
  const trimmed = await editedVideo(page)
  expect(trimmed.durationSec).toBeGreaterThan(1.7)
  expect(trimmed.durationSec).toBeLessThan(2.6)
  expect(trimmed.width / trimmed.height).toBeCloseTo(original.width / original.height, 1)

  await pressTool(page, 'Twice as fast')
  expect((await editedVideo(page)).durationSec).toBeLessThan(trimmed.durationSec * 0.75)

  expect(await shareOfRed(page)).toBeLessThan(0.6)
  await pressTool(page, 'Make it red')
  await editedVideo(page)
  expect(await shareOfRed(page)).toBeGreaterThan(0.7)
})

test('an error says that a video cannot be opened, and no videos are listed without permission', async ({
  page,
}) => {
  await pressTool(page, 'Cut it')
  const result = page.getByTestId('video-tools-answer')
  await expect(result).toContainText('The video could not be opened.')
  await pressTool(page, 'Make it smaller')
  await expect(result).toContainText('The video could not be made smaller.')
  await page.evaluate(() => window.phone?.permission?.('videos', 'refused'))
  await pressTool(page, 'Latest video')
  await expect(result).toContainText('none')
})
