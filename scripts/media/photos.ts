/*
 * Renders the chosen drawings one after another on a single browser page and saves each as a JPEG
 * named after its key, replacing an earlier one.
 */
import { mkdir } from 'node:fs/promises'
import path from 'node:path'
import { photos } from './photos/index'
import { show, withPage } from './render'

/** `npx tsx scripts/media/photos.ts [name …]` draws all photos, or those named. */
const folder = path.join(__dirname, '../../backend/media/files/photos')
const wanted = process.argv.slice(2)

withPage(async (page) => {
  await mkdir(folder, { recursive: true })
  for (const [name, draw] of Object.entries(photos)) {
    // With no names given, nothing is skipped; a name without a matching key is ignored.
    if (wanted.length > 0 && !wanted.includes(name)) continue
    const drawing = draw()
    await show(page, drawing.width, drawing.height, String(drawing))
    await page.screenshot({ path: path.join(folder, `${name}.jpg`), type: 'jpeg', quality: 78 })
    console.log(name, drawing.width, drawing.height)
  }
})
