// node scripts/phone/start.mjs FOLDER: fails unless the phone's engine can read the Android bundle that
// was exported there, and its first screen draws without an error.
import { spawnSync } from 'node:child_process'
import { readdirSync } from 'node:fs'
import path from 'node:path'
import { startOnPhone } from './phone.mjs'

const LONGEST_MS = 20_000
const FIRST_WORDS = 'Get Started'

const folder = path.join(process.argv[2], '_expo/static/js/android')
const bundle = readdirSync(folder).find((file) => file.endsWith('.js'))

const system = process.platform === 'darwin' ? 'osx-bin' : 'linux64-bin'
const compiler = path.resolve('node_modules/hermes-compiler/hermesc', system, 'hermesc')
const target = ['-emit-binary', '-O0', '-w', '-out', path.join(folder, 'index.hbc')]
const compiled = spawnSync(compiler, [...target, path.join(folder, bundle)], { stdio: 'inherit' })
if (compiled.status !== 0) process.exit(1)

const started = performance.now()
const look = startOnPhone(path.join(folder, bundle))
const timer = setInterval(() => {
  const { errors, drawn } = look()
  const passed = Math.round(performance.now() - started)
  const isThere = drawn.some((text) => text.includes(FIRST_WORDS))
  if (errors.length === 0 && !isThere && passed < LONGEST_MS) return
  clearInterval(timer)
  const isGood = errors.length === 0 && isThere
  if (isGood) console.log(`The first screen was there after ${passed} ms.`)
  else console.error('The app did not start.', errors.slice(0, 3).join('\n'), drawn)
  process.exit(isGood ? 0 : 1)
}, 20)
