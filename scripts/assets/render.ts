import { spawnSync } from 'node:child_process'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { chromium, type Page } from '@playwright/test'
import { findChromium } from '../findChromium.mjs'
import { findProgram } from '../system.mjs'

/** Programs that the export needs, each with its Debian package. */
const tools = { pngquant: 'pngquant', convert: 'imagemagick', gifsicle: 'gifsicle' }

/** Exits with a message if a required program is not installed. */
export function requireTools() {
  const missing = Object.entries(tools).filter(([program]) => !findProgram(program))
  if (missing.length === 0) return
  const packages = missing.map(([, name]) => name).join(' ')
  console.error(
    `Exporting the pictures needs more programs. On Debian: apt-get install ${packages}\n` +
      'The exported files are kept in the repository: building and running the app needs none of this.',
  )
  process.exit(1)
}

/** Pipes data through a program. `keepOnStatus`: exit codes for which the input is returned unchanged. */
function pipe(program: string, args: string[], input: Buffer, keepOnStatus: number[] = []): Buffer {
  const result = spawnSync(program, args, { input, maxBuffer: 1 << 28 })
  if (keepOnStatus.includes(result.status ?? -1)) return input
  if (result.status !== 0) throw new Error(`${program} failed: ${result.stderr}`)
  return result.stdout
}

export interface Drawing {
  svg: string
  width: number
  height: number
  /** Share of the picture's size that the drawing takes; the rest is padding. */
  relativeSize?: number
  /** A soft shadow that keeps white drawings readable on any video. */
  shadow?: boolean
}

export interface Studio {
  png(drawing: Drawing, scale?: number): Promise<Buffer>
  close(): Promise<void>
}

export async function openStudio(): Promise<Studio> {
  const browser = await chromium.launch({ executablePath: findChromium() })
  const page = await browser.newPage()
  return {
    png: (drawing, scale = 1) => renderPng(page, drawing, scale),
    close: () => browser.close(),
  }
}

async function renderPng(page: Page, drawing: Drawing, scale: number): Promise<Buffer> {
  const width = Math.round(drawing.width * scale)
  const height = Math.round(drawing.height * scale)
  const drawingSize = `${(drawing.relativeSize ?? 1) * 100}%`
  const shadow = drawing.shadow
    ? `filter:drop-shadow(0 ${scale * 0.6}px ${scale * 1.4}px rgba(0,0,0,.45))`
    : ''
  await page.setViewportSize({ width, height })
  await page.setContent(
    `<style>body{margin:0;height:100vh;display:grid;place-items:center;overflow:hidden}
    svg{display:block;width:${drawingSize};height:${drawingSize};${shadow}}</style>${drawing.svg}`,
  )
  return page.screenshot({ omitBackground: true })
}

/** Makes the file much smaller by reducing its colours, unless the difference would be visible. */
export const compressPng = (png: Buffer) =>
  pipe('pngquant', ['--quality=88-100', '--speed=1', '--strip', '-'], png, [98, 99])

export function createGif(frames: Buffer[], frameMs: number, colours: number): Buffer {
  const folder = mkdtempSync(path.join(tmpdir(), 'frames-'))
  try {
    const files = frames.map((frame, index) => {
      const file = path.join(folder, `${String(index).padStart(3, '0')}.png`)
      writeFileSync(file, frame)
      return file
    })
    const gif = pipe(
      'convert',
      ['-delay', String(frameMs / 10), '-loop', '0', '-dispose', 'background', ...files]
        .concat(['-channel', 'A', '-threshold', '50%', '+channel', '+dither'])
        .concat(['-colors', String(colours), 'gif:-']),
      Buffer.alloc(0),
    )
    return pipe('gifsicle', ['-O3', '--lossy=20', '--no-warnings'], gif)
  } finally {
    rmSync(folder, { recursive: true })
  }
}
