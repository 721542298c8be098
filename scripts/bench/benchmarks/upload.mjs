import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { median } from '../bench.mjs'

const LARGE = 20 * 1024 * 1024
/** A typical connection, which uploads 10 Mbit/s. */
const NETWORK = { offline: false, latency: 40, downloadThroughput: -1, uploadThroughput: 1_250_000 }
const COMPOSER = '[data-testid="CreatePostScreen"]'

/** Generates a photo of 12 megapixels, with the noise of a camera. */
async function createCameraPhoto(bench) {
  const page = await bench.browser.newPage()
  const base64 = await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(4000, 3000)
    const context = canvas.getContext('2d')
    const grain = new ImageData(400, 300)
    for (let index = 0; index < grain.data.length; index++) {
      grain.data[index] = index % 4 === 3 ? 255 : 120 + (index % 1600) / 20 + Math.random() * 24
    }
    for (let x = 0; x < 4000; x += 400) {
      for (let y = 0; y < 3000; y += 300) context.putImageData(grain, x, y)
    }
    const blob = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
    const bytes = new Uint8Array(await blob.arrayBuffer())
    let text = ''
    for (const byte of bytes) text += String.fromCharCode(byte)
    return btoa(text)
  })
  await page.close()
  return Buffer.from(base64, 'base64')
}

/** Uploads `size` bytes with plain requests, for comparison. Runs in the page, returns the time. */
async function uploadPlain({ size, token }) {
  const headers = { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' }
  const sessionsUrl = '/api/v1/upload/sessions'
  const fileInfo = JSON.stringify({ fileName: 'bare.jpg', mimeType: 'image/jpeg', fileSize: size })
  const file = new Blob([new Uint8Array(size)])
  const startedAt = performance.now()
  const response = await fetch(sessionsUrl, { method: 'POST', headers, body: fileInfo })
  const { sessionId, chunkSize } = (await response.json()).responseObject
  for (let offset = 0; offset < size; offset += chunkSize) {
    const response = await fetch(`${sessionsUrl}/${sessionId}`, {
      method: 'PATCH',
      headers: {
        Authorization: `Bearer ${token}`,
        'Content-Type': 'application/octet-stream',
        'upload-offset': String(offset),
      },
      body: file.slice(offset, offset + chunkSize),
    })
    await response.json()
  }
  await fetch(`${sessionsUrl}/${sessionId}/complete`, { method: 'POST', headers, body: fileInfo })
  return performance.now() - startedAt
}

async function openComposer(bench) {
  const stored = await bench.storedSession()
  const phone = await bench.phone(stored)
  const { page } = phone
  await page.goto('/')
  await page.waitForSelector('[data-testid="feed-list"] article, [role="article"]')
  await page.getByRole('button', { name: "What's on your mind?", exact: true }).click()
  await page.waitForSelector(COMPOSER)
  const { token } = JSON.parse(stored['tarnivel-auth/user'])
  return { ...phone, token }
}

async function chooseFiles(page, files) {
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Photos from gallery' }).click()
  await (await chooser).setFiles(files)
}

/**
 * Uploads a file with the app. Returns the milliseconds from the first upload request to the last.
 */
async function uploadInApp(page, file) {
  await page.evaluate(() => performance.setResourceTimingBufferSize(5000))
  await chooseFiles(page, file)
  await page.waitForSelector(`${COMPOSER} img`)
  await page.getByRole('button', { name: 'Post', exact: true }).click()
  const isDone = () =>
    performance
      .getEntriesByType('resource')
      .some(({ name }) => /sessions\/[^/]+\/complete/.test(name))
  await page.waitForFunction(isDone, null, { polling: 500, timeout: 300_000 })
  return page.evaluate(() => {
    const calls = performance
      .getEntriesByType('resource')
      .filter(({ name }) => name.includes('/upload/sessions'))
    return calls.at(-1).responseEnd - calls[0].startTime
  })
}

/**
 * Measures how fast a large file is uploaded, compared with plain requests, and how soon the
 * composer shows the first five of ten camera photos.
 */
export default async function upload(bench) {
  const folder = mkdtempSync(path.join(tmpdir(), 'bench-'))
  const photo = await createCameraPhoto(bench)
  const rates = []
  let heapGrowth = 0
  for (let index = 0; index < Math.min(3, bench.repeat); index++) {
    await bench.control('reset')
    const { context, page, devtools, token } = await openComposer(bench)
    await devtools.send('Network.enable')
    await devtools.send('Network.emulateNetworkConditions', NETWORK)
    const file = path.join(folder, 'large.jpg')
    // Enlarges the photo with zeros: anything after the end of a JPEG is ignored.
    writeFileSync(file, Buffer.concat([photo, Buffer.alloc(LARGE - photo.length)]))
    const before = await bench.heapMegabytes(devtools)
    const inAppMs = await uploadInApp(page, file)
    heapGrowth = Math.max(heapGrowth, (await bench.heapMegabytes(devtools)) - before)
    const plainMs = await page.evaluate(uploadPlain, { size: LARGE, token })
    rates.push({ inApp: inAppMs, bare: plainMs })
    await context.close()
  }

  const { context, page } = await openComposer(bench)
  const files = Array.from({ length: 10 }, (_, index) => path.join(folder, `photo-${index}.jpg`))
  for (const file of files) writeFileSync(file, photo)
  const startedAt = Date.now()
  await chooseFiles(page, files)
  await page.waitForFunction((composer) => {
    const photos = document.querySelectorAll(`${composer} [aria-label^="Photo "] img`)
    return photos.length >= 5
  }, COMPOSER)
  const firstPhotosMs = Date.now() - startedAt
  await context.close()
  rmSync(folder, { recursive: true })
  return {
    upload: {
      rateBesideBareClient: median(rates.map(({ inApp, bare }) => bare / inApp)),
      megabytesPerSecond: median(rates.map(({ inApp }) => (LARGE / 1024 / 1024 / inApp) * 1000)),
      heapGrowthMb: Math.round(heapGrowth * 10) / 10,
      firstFiveOfTenPhotosMs: firstPhotosMs,
    },
  }
}
