// npm run bench: how fast the app is in Chromium slowed down four times, beside an empty app of the
// same toolkit. Builds must be fresh, so it builds both; `--repeat N` changes the number of runs.
import { execFileSync, spawn } from 'node:child_process'
import { mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { createInterface } from 'node:readline'
import { gzipSync } from 'node:zlib'
import { buildWebApp, ensureChromium, installPackages, root, run } from './setup.mjs'

installPackages()
const executablePath = ensureChromium()
buildWebApp()
run('npx', ['expo', 'export', '--platform', 'web', '--output-dir', path.join(root, 'dist/empty')], {
  cwd: path.join(root, 'scripts/bench/emptyApp'),
  stdio: 'ignore',
})
const { chromium } = await import('@playwright/test')
const { buildSync } = await import('esbuild')

const SLOWDOWN = 4
const POSTS = 300
const at = process.argv.indexOf('--repeat')
const REPEAT = at < 0 ? 5 : Number(process.argv[at + 1])
// Two frames of the screen take 33.3 ms.
const LATE_FRAME_MS = 34

const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]

async function serve(app) {
  const args = ['--import', 'tsx', 'backend/main.ts', '--port', '0', '--app', app]
  const child = spawn(process.execPath, args, { cwd: root, stdio: ['ignore', 'pipe', 'inherit'] })
  process.on('exit', () => child.kill())
  for await (const line of createInterface({ input: child.stdout })) {
    if (line.startsWith('http')) return line.trim()
  }
  throw new Error('The local back end did not start.')
}

function bundleKilobytes(app) {
  const folder = path.join(root, app, '_expo/static/js/web')
  const files = readdirSync(folder).filter((name) => name.endsWith('.js'))
  const first = files
    .map((name) => path.join(folder, name))
    .sort((a, b) => statSync(b).size - statSync(a).size)[0]
  return Math.round(gzipSync(readFileSync(first)).length / 1024)
}

const browser = await chromium.launch({ executablePath })

/** A phone with an empty browser cache; `stored` is what the app left there the last time. */
async function phone(address, stored = {}) {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    hasTouch: true,
    baseURL: address,
  })
  await context.addInitScript((entries) => {
    for (const [key, text] of Object.entries(entries)) localStorage.setItem(key, text)
  }, stored)
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
  return { context, page, devtools }
}

/** Watches from inside the page: a question from outside would itself cost the slowed page time. */
function watchFor(selector) {
  const isThere = () =>
    selector.startsWith('text=')
      ? document.body?.textContent.includes(selector.slice(5))
      : document.querySelector(selector)
  const watcher = new MutationObserver(() => {
    if (!isThere()) return
    watcher.disconnect()
    // The next frame is the one that shows it.
    requestAnimationFrame(() => {
      window.seenAt_ = performance.now()
    })
  })
  watcher.observe(document, { childList: true, subtree: true })
}

async function timeToSee(address, selector, stored) {
  const times = []
  for (let index = 0; index < REPEAT; index++) {
    const { context, page } = await phone(address, stored)
    await page.addInitScript(watchFor, selector)
    await page.goto('/', { waitUntil: 'commit' })
    const seen = await page.waitForFunction(() => window.seenAt_, null, { polling: 500 })
    times.push(await seen.jsonValue())
    await context.close()
  }
  return Math.round(median(times))
}

async function storedSession(address) {
  const reply = await fetch(`${address}/control/sign-in`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ person: 'u-nabila', deviceId: 'rn-bench' }),
  })
  const { responseObject } = await reply.json()
  const session = { ...responseObject, isLogin: true, isFirstTime: false, isProfileComplete: true }
  return {
    'tarnivel-auth/user': JSON.stringify(session),
    'tarnivel-auth/isFirstTime': '{"isFirstTime":false}',
    'tarnivel-phone/device-id': 'bench',
  }
}

const heapMegabytes = async (devtools) => {
  await devtools.send('HeapProfiler.collectGarbage')
  const { usedSize } = await devtools.send('Runtime.getHeapUsage')
  return usedSize / 1024 / 1024
}

/** Notes the time of each frame and every row that was drawn, with next to no work of its own. */
function watchFling(row) {
  const frames = []
  const rows = new Set()
  const note = (node) => {
    const found = node.matches?.(row) ? node : node.querySelector?.(row)
    if (found) rows.add(found.dataset.testid)
  }
  for (const drawn of document.querySelectorAll(row)) note(drawn)
  new MutationObserver((changes) => {
    for (const { addedNodes } of changes) addedNodes.forEach(note)
  }).observe(document.body, { childList: true, subtree: true })
  let last = performance.now()
  const tick = (now) => {
    frames.push(now - last)
    last = now
    requestAnimationFrame(tick)
  }
  requestAnimationFrame(tick)
  window.fling_ = { frames, rows }
}

/** Flings through the list as a thumb would, until so many rows have passed. */
async function fling(address, { row, stored }) {
  const { context, page, devtools } = await phone(address, stored)
  await page.goto('/')
  await page.waitForSelector(row, { timeout: 60_000 })
  await page.waitForTimeout(1500)
  const before = await heapMegabytes(devtools)
  await page.evaluate(watchFling, row)
  const giveUpAt = Date.now() + 180_000
  let passed = 0
  while (passed < POSTS && Date.now() < giveUpAt) {
    // Two screens and a half in half a second, then the thumb goes back for the next swipe.
    await devtools.send('Input.synthesizeScrollGesture', {
      x: 195,
      y: 600,
      yDistance: -2000,
      speed: 4000,
      gestureSourceType: 'mouse',
      repeatCount: 9,
      repeatDelayMs: 250,
    })
    passed = await page.evaluate(() => window.fling_.rows.size)
  }
  const frames = await page.evaluate(() => window.fling_.frames)
  const after = await heapMegabytes(devtools)
  await context.close()
  return {
    rows: passed,
    latePercent: (100 * frames.filter((ms) => ms > LATE_FRAME_MS).length) / frames.length,
    worstFrameMs: Math.round(Math.max(...frames)),
    heapMb: Math.round(after),
    heapGrowthMb: Math.round(after - before),
  }
}

/** Without a compiler, as the app runs on a phone. */
function timeToOpenSealedReply() {
  const outfile = path.join(root, 'dist/sealedReply.cjs')
  buildSync({
    entryPoints: [path.join(root, 'scripts/bench/sealedReply.ts')],
    outfile,
    bundle: true,
    platform: 'node',
    // Only sealing needs its random bytes.
    alias: { 'expo-crypto': 'node:crypto' },
  })
  const args = ['--jitless', `--env-file=${path.join(root, '.env.local')}`, outfile]
  return Math.round(Number(execFileSync(process.execPath, args, { encoding: 'utf8' })))
}

const app = await serve('dist/web')
await fetch(`${app}/control/reset`, {
  method: 'POST',
  headers: { 'Content-Type': 'application/json' },
  body: JSON.stringify({ posts: POSTS + 50 }),
})
const empty = await serve('dist/empty')
const session = await storedSession(app)
const firstRun = { 'tarnivel-auth/isFirstTime': '{"isFirstTime":false}' }

const emptyStart = await timeToSee(empty, 'text=Row 1')
const compared = (ms) => ({ ms, timesEmpty: Number((ms / emptyStart).toFixed(2)) })
const results = {
  bundleKb: { app: bundleKilobytes('dist/web'), empty: bundleKilobytes('dist/empty') },
  emptyFirstListMs: emptyStart,
  signInScreen: compared(await timeToSee(app, '[data-testid="LoginScreen"]', firstRun)),
  tabs: compared(await timeToSee(app, '[role="tab"], [role="tablist"] a', session)),
  firstPost: compared(await timeToSee(app, '[data-testid^="post-"]', session)),
  fling: await fling(app, {
    row: '[data-testid^="post-"]',
    stored: session,
  }),
  sealedReplyMs: timeToOpenSealedReply(),
}
await browser.close()

console.log(JSON.stringify(results, null, 2))
mkdirSync(path.join(root, 'bench-results'), { recursive: true })
writeFileSync(path.join(root, 'bench-results/latest.json'), JSON.stringify(results, null, 2))
process.exit(0)
