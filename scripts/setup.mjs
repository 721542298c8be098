// What a fresh clone needs before anything else runs.
import { createHash } from 'node:crypto'
import {
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs'
import path from 'node:path'
import { root, run, runNpm, start } from './run.mjs'
import { isRunning, onPath } from './system.mjs'

const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`Tarnivel needs Node 20.19 or newer. This is ${process.version}.`)
  process.exit(1)
}

const at = (...names) => path.join(root, ...names)
const textOf = (file) => {
  try {
    return readFileSync(file, 'utf8')
  } catch {
    return undefined
  }
}

/** An installation would wait for a silent registry for hours, without a word. */
async function askRegistry() {
  let registry = ''
  await runNpm(['config', 'get', 'registry'], { onOutput: (text) => (registry += text) })
  console.log(`Waiting for packages from ${registry.trim()} …`)
  const patience = ['--fetch-timeout=20000', '--fetch-retries=1', '--fetch-retry-mintimeout=1000']
  const question = ['view', 'expo', 'name', '--loglevel=error', ...patience]
  let said = ''
  const status = await runNpm(question, { onOutput: (text) => (said += text) })
  if (status === 0) return
  console.error(`${said}Without it nothing can be installed. The same command tries again.`)
  process.exit(1)
}

/**
 * Only one command at a time installs or builds in this folder: two at once would leave half of each
 * other's files. The others find all done.
 */
async function inTurn(work) {
  const sign = at('dist', 'at-work')
  mkdirSync(at('dist'), { recursive: true })
  const tryTurn = () => {
    try {
      writeFileSync(sign, String(process.pid), { flag: 'wx' })
      return true
    } catch (error) {
      if (error.code !== 'EEXIST') throw error
      return false
    }
  }
  for (let isTold = false; !tryTurn(); isTold = true) {
    const other = Number(textOf(sign))
    if (other && !isRunning(other)) rmSync(sign, { force: true })
    else {
      if (!isTold) console.log(`Waiting for process ${other}, which installs or builds here …`)
      await new Promise((resolve) => setTimeout(resolve, 300))
    }
  }
  const end = () => rmSync(sign, { force: true })
  process.on('exit', end)
  try {
    return await work()
  } finally {
    end()
    process.off('exit', end)
  }
}

/** What npm itself notes of an installation, when it is complete. */
const npmRecord = at('node_modules', '.package-lock.json')

/** Whether each package that this project needs is there, whoever has installed it. */
function isInstalled() {
  const packagesIn = (file) => JSON.parse(textOf(file) ?? '{}').packages ?? {}
  const installed = packagesIn(npmRecord)
  const needed = Object.entries(packagesIn(at('package-lock.json')))
  return needed.every(
    ([name, { integrity, optional }]) =>
      !name || optional || installed[name]?.integrity === integrity,
  )
}

export async function installPackages() {
  if (isInstalled()) return
  await inTurn(async () => {
    if (isInstalled()) return
    await askRegistry()
    let said = ''
    const status = await runNpm(
      ['ci', '--include=dev', '--no-audit', '--no-fund', '--loglevel=warn'],
      { onOutput: (text) => (said += text) },
    )
    // What could not be written, on a full disk, is only a warning to npm.
    const lost = /TAR_ENTRY_ERROR (.*)/.exec(said)?.[1]
    if (status === 0 && !lost) return
    rmSync(npmRecord, { force: true })
    const errors = said.split('\n').filter((line) => /^npm (error|ERR!)/.test(line))
    if (errors.length > 0) console.error(errors.join('\n'))
    console.error(
      `The packages could not be installed${lost ? ` (${lost})` : ''}. The same command tries again.`,
    )
    process.exit(status || 1)
  })
}

/** The browser that tests drive, installed where there is none; nothing where that cannot be. */
export async function ensureChromium() {
  const { findChromium } = await import('./findChromium.mjs')
  const found = findChromium()
  if (found) return found
  console.log('Installing Chromium for the browser tests …')
  const aptGet = process.getuid?.() === 0 && onPath('apt-get')
  // With the system's libraries, which no other way brings.
  if (aptGet) {
    await start(aptGet, ['update', '-qq'])
    await start(aptGet, ['install', '-y', '-qq', '--no-install-recommends', 'chromium'])
  }
  if (!findChromium()) {
    await start('playwright', ['install', 'chromium', '--no-shell'])
    if (aptGet && !findChromium()) await start('playwright', ['install-deps', 'chromium'])
  }
  const installed = findChromium()
  if (installed) return installed
  console.error(
    'There is no Chromium. Install it, or name it in CHROMIUM_PATH. If only its libraries are missing: sudo npx playwright install-deps chromium',
  )
}

/** Runs a module in TypeScript within this process. */
export async function load(file) {
  const tsx = await import('tsx/cjs/api')
  return tsx.require(at(file), import.meta.url)
}

/** The secrets that the build and the local back end share. */
export const ensureSettings = async () => (await load('scripts/settings.ts')).ensureSettings()

function statesIn(entry) {
  if (entry.includes('.test.')) return []
  const stats = statSync(entry)
  if (!stats.isDirectory()) return [`${entry} ${stats.size} ${stats.mtimeMs}`]
  return readdirSync(entry).flatMap((name) => statesIn(path.join(entry, name)))
}

const SOURCES = [
  ...['Src', 'public', 'index.ts', 'app.json', 'babel.config.js', 'metro.config.js'],
  ...['package-lock.json', 'tsconfig.json', 'scripts/bundle'],
]

/** Differs as soon as a build would give another app. */
async function stateOfApp() {
  const { buildSettings } = await load('scripts/settings.ts')
  const { writeMapPages } = await import('./writeMapPages.js')
  // A part of the sources that the build would otherwise renew by itself.
  writeMapPages()
  const state = [...SOURCES.flatMap((name) => statesIn(at(name))), JSON.stringify(buildSettings())]
  return createHash('sha256').update(state.join('\n')).digest('hex')
}

/**
 * Builds the browser app into dist/web unless the last build holds these very sources and settings.
 * `perform` runs the exporter and says whether it ended well.
 */
export async function buildWebApp(perform = run) {
  await ensureSettings()
  const [built, draft, mark] = ['web', 'web-draft', 'web.built'].map((name) => at('dist', name))
  return inTurn(async () => {
    // From before the build: what is saved while it goes on belongs into the next one.
    const state = await stateOfApp()
    if (textOf(mark) === state) return true
    console.log('Building the app for the browser. The first time takes a minute or two …')
    const isDone = await perform('expo', ['export', '--platform', 'web', '--output-dir', draft])
    if (!isDone) return false
    rmSync(mark, { force: true })
    rmSync(built, { recursive: true, force: true })
    renameSync(draft, built)
    writeFileSync(mark, state)
    return true
  })
}
