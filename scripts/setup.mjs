// What a fresh clone needs before anything else runs. Node's own modules only: nothing is installed yet.
import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { fileURLToPath } from 'node:url'

export const root = path.dirname(path.dirname(fileURLToPath(import.meta.url)))

export const environment = {
  ...process.env,
  EXPO_OFFLINE: '1',
  EXPO_NO_TELEMETRY: '1',
  PLAYWRIGHT_SKIP_BROWSER_DOWNLOAD: '1',
}

/** Runs a command with its output shown; a failure ends everything. */
export function run(command, args, options = {}) {
  const { status } = spawnSync(command, args, {
    cwd: root,
    stdio: 'inherit',
    env: environment,
    ...options,
  })
  if (status !== 0) process.exit(status ?? 1)
}

export function installPackages() {
  const lock = createHash('sha256').update(readFileSync(path.join(root, 'package-lock.json')))
  const wanted = lock.digest('hex')
  const stamp = path.join(root, 'node_modules', '.installed-lock')
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return
  console.log('Installing packages …')
  run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'])
  writeFileSync(stamp, wanted)
}

const onPath = (name) => {
  const { status, stdout } = spawnSync('which', [name], { encoding: 'utf8' })
  return status === 0 ? stdout.trim() : undefined
}

const findChromium = () =>
  process.env.CHROMIUM_PATH ||
  ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
    .map(onPath)
    .find(Boolean)

/** The browser that tests drive: the one on this machine, else the system's package where allowed. */
export function ensureChromium() {
  let found = findChromium()
  if (!found && process.getuid?.() === 0 && onPath('apt-get')) {
    console.log('Installing Chromium …')
    run('apt-get', ['update', '-qq'])
    run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium'])
    found = findChromium()
  }
  if (!found) {
    console.error('The browser tests need Chromium. Install it, or name it in CHROMIUM_PATH.')
    process.exit(1)
  }
  return found
}

/** The secrets that the build and the local back end share. */
export const ensureSettings = () =>
  run('npx', ['tsx', '-e', "require('./scripts/settings').ensureSettings()"])

function newestChange(entry) {
  const stats = statSync(entry, { throwIfNoEntry: false })
  if (!stats) return 0
  if (!stats.isDirectory()) return stats.mtimeMs
  return Math.max(0, ...readdirSync(entry).map((name) => newestChange(path.join(entry, name))))
}

const SOURCES = ['Src', 'index.ts', 'public', 'app.json', 'babel.config.js', 'metro.config.js']
const SETTINGS = ['package-lock.json', '.env.local']

/** Builds the browser app into dist/web when a source is newer than the last build. */
export function buildWebApp() {
  ensureSettings()
  const built = path.join(root, 'dist', 'web', 'index.html')
  const changed = Math.max(
    ...[...SOURCES, ...SETTINGS].map((name) => newestChange(path.join(root, name))),
  )
  if (existsSync(built) && statSync(built).mtimeMs > changed) return
  console.log('Building the app for the browser …')
  run('npx', ['expo', 'export', '--platform', 'web', '--output-dir', 'dist/web'])
}
