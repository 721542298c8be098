import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { waitUntilStill } from './waitUntilStill'

test.beforeEach(async ({ page }) => {
  await page.goto('/gallery')
  await page.getByRole('button', { name: 'Phone tools' }).click()
})

async function choose(page: Page, button: string, ...files: { name: string; buffer: Buffer }[]) {
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: button }).click()
  await (await chooser).setFiles(files.map((file) => ({ mimeType: 'image/jpeg', ...file })))
}

/** A photo of 4000 x 3000 pixels: the left half is blue, the right half red. */
async function makeTwoColourPhoto(page: Page): Promise<Buffer> {
  const url = await page.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 4000, height: 3000 })
    const context = canvas.getContext('2d') as CanvasRenderingContext2D
    context.fillStyle = 'blue'
    context.fillRect(0, 0, 2000, 3000)
    context.fillStyle = 'red'
    context.fillRect(2000, 0, 2000, 3000)
    return canvas.toDataURL('image/jpeg')
  })
  return Buffer.from(url.split(',')[1] ?? '', 'base64')
}

test('a picked photo is cropped to the part that was moved into the frame', async ({ page }) => {
  await choose(page, 'Pick photos', { name: 'two.jpg', buffer: await makeTwoColourPhoto(page) })
  const photo = page.getByRole('img', { name: 'Photo' })
  await expect(photo).toBeVisible()

  await page.getByRole('button', { name: 'Crop round' }).click()
  const screen = page.getByTestId('CropScreen')
  const { middle } = await waitUntilStill(screen)
  await page.mouse.move(middle.x, middle.y)
  await page.mouse.down()
  await page.mouse.move(middle.x + 300, middle.y, { steps: 5 })
  await page.mouse.up()
  await screen.getByRole('button', { name: 'Done' }).click()
  await expect(screen).toBeHidden()

  // The crop starts at the photo's left edge, so the colours meet at two thirds, not in the middle.
  const result = await photo.evaluate((image: HTMLImageElement) => {
    const { naturalWidth: width, naturalHeight: height } = image
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    const context = canvas.getContext('2d') as CanvasRenderingContext2D
    context.drawImage(image, 0, 0)
    const colourAt = (share: number) => {
      const [red = 0, , blue = 0] = context.getImageData(width * share, height / 2, 1, 1).data
      return red > blue ? 'red' : 'blue'
    }
    return { width, height, colours: [colourAt(0.62), colourAt(0.72)] }
  })
  expect(result).toEqual({ width: 800, height: 800, colours: ['blue', 'red'] })

  await page.getByRole('button', { name: 'Crop freely' }).click()
  await expect(screen).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(screen).toBeHidden()
  await expect(page.getByTestId('phone-tools-answer')).toHaveText('null')
})

test('lays a sticker on a photo, where it was moved to', async ({ page }) => {
  await choose(page, 'Pick photos', { name: 'two.jpg', buffer: await makeTwoColourPhoto(page) })
  const photo = page.getByRole('img', { name: 'Photo' })
  await expect(photo).toBeVisible()
  const previous = await photo.getAttribute('src')

  await page.getByRole('button', { name: 'Edit the photo' }).click()
  const screen = page.getByTestId('EditorScreen')
  await screen.getByRole('button', { name: 'Stickers 2' }).click()
  const { middle } = await waitUntilStill(screen.getByTestId('sticker'))
  await page.mouse.move(middle.x, middle.y)
  await page.mouse.down()
  await page.mouse.move(middle.x + 90, middle.y, { steps: 5 })
  await page.mouse.up()
  await screen.getByRole('button', { name: 'Done' }).click()
  await expect(screen).toBeHidden()
  await expect(photo).not.toHaveAttribute('src', previous ?? '')

  const result = await photo.evaluate(async (image: HTMLImageElement) => {
    await image.decode()
    const { naturalWidth: width, naturalHeight: height } = image
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    const context = canvas.getContext('2d') as CanvasRenderingContext2D
    context.drawImage(image, 0, 0)
    const halves = [0, width / 2].map((left) => {
      const { data } = context.getImageData(left, 0, width / 2, height)
      const expected = left === 0 ? [0, 0, 254] : [254, 0, 0]
      let differing = 0
      for (let i = 0; i < data.length; i += 400) {
        if (expected.some((value, channel) => Math.abs(value - (data[i + channel] ?? 0)) > 40))
          differing += 1
      }
      return differing > 100
    })
    return { width, height, halves }
  })
  expect(result).toEqual({ width: 4000, height: 3000, halves: [false, true] })
})

test('an error names the picked file that is not a photo', async ({ page }) => {
  await choose(page, 'Pick photos', { name: 'letter.jpg', buffer: Buffer.from('Dear Nabila') })
  await expect(page.getByText('letter.jpg could not be opened')).toBeVisible()
})

test('takes a birth date only within its limits', async ({ page }) => {
  await page.getByRole('button', { name: 'Birth date' }).click()
  const dialog = page.getByRole('dialog', { name: 'Birth date' })
  const confirm = dialog.getByRole('button', { name: 'Confirm' })
  await dialog.getByLabel('Birth date').fill('2008-02-01')
  await expect(confirm).toBeDisabled()
  await dialog.getByLabel('Birth date').fill('2008-01-31')
  await confirm.click()
  await expect(page.getByTestId('phone-tools-answer')).toContainText('Jan 31 2008')
})

test('a slider follows the keyboard within its bounds', async ({ page }) => {
  const slider = page.getByRole('slider', { name: 'Age' })
  await slider.press('ArrowRight')
  await expect(page.getByText('Age 31')).toBeVisible()
  await slider.press('Home')
  await expect(page.getByTestId('phone-tools-answer')).toHaveText('18 years')
})
