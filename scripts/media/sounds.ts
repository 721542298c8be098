/*
 * Writes each tune as an MP3 named after its key: the WAV goes into ffmpeg's standard input, one
 * tune after another, and a failing ffmpeg throws and ends the run.
 */
import { execFileSync } from 'node:child_process'
import { mkdirSync } from 'node:fs'
import path from 'node:path'
import { tunes } from './music/tunes'

/** `npx tsx scripts/media/sounds.ts` plays the tunes into `files/sounds`. Needs ffmpeg. */
const folder = path.join(__dirname, '../../backend/media/files/sounds')
mkdirSync(folder, { recursive: true })

for (const [name, compose] of Object.entries(tunes)) {
  const packed = ['-codec:a', 'libmp3lame', '-b:a', '48k', path.join(folder, `${name}.mp3`)]
  execFileSync('ffmpeg', ['-v', 'error', '-y', '-i', '-', ...packed], { input: compose().toWav() })
  console.log(name)
}
