/**
 * Generates the app's pictures and sounds in its assets folder: `npx tsx scripts/assets/export.ts`.
 * With arguments, only files whose path contains one of them: `… export.ts header reaction`.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { stills } from './pictures'
import { reactionFrame, reactions } from './reactions'
import { compressPng, createGif, openStudio, requireTools, type Studio } from './render'
import { sounds } from './sounds'

const assets = path.join(__dirname, '../../Src/Presentation/Assets')
const filters = process.argv.slice(2)
const isWanted = (file: string) =>
  filters.length === 0 || filters.some((word) => file.toLowerCase().includes(word.toLowerCase()))

function write(file: string, data: Buffer) {
  const target = path.join(assets, file)
  mkdirSync(path.dirname(target), { recursive: true })
  writeFileSync(target, data)
  console.log(`${(data.length / 1000).toFixed(1).padStart(7)} kB  ${file}`)
}

async function exportStills(studio: Studio) {
  for (const { to, density = 3, smooth, ...drawing } of stills.filter(({ to }) => isWanted(to))) {
    const png = await studio.png(drawing, density)
    write(`${to}.png`, smooth ? png : compressPng(png))
  }
}

const frameMs = 50
const frameCount = 28

async function exportReactions(studio: Studio) {
  for (const reaction of reactions) {
    const gifPath = `Gif/reaction/${reaction.animated}.gif`
    if (isWanted(gifPath)) {
      const frames: Buffer[] = []
      for (let frame = 0; frame < frameCount; frame++) {
        const svg = reactionFrame(reaction, frame / frameCount)
        frames.push(await studio.png({ svg, width: 240, height: 240 }))
      }
      write(gifPath, createGif(frames, frameMs, 96))
    }
  }
}

async function main() {
  for (const [name, sound] of Object.entries(sounds)) {
    if (isWanted(`music/${name}`)) write(`music/${name}.wav`, sound)
  }
  requireTools()
  const studio = await openStudio()
  try {
    await exportStills(studio)
    await exportReactions(studio)
  } finally {
    await studio.close()
  }
}

main().catch((error) => {
  console.error(error)
  process.exitCode = 1
})
