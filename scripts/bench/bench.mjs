import { spawn } from 'node:child_process'
import { createInterface } from 'node:readline'
import { root } from '../run.mjs'

/** A new window keeps the browser busy for this long: measurements start afterwards. */
const WINDOW_SETTLE_MS = 500

export const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]

const MAX_WAIT_MS = 60_000

/** Waits for `promise`. Fails with a clear message if that takes more than a minute. */
async function withTimeout(promise, selector) {
  let timer
  const timeout = new Promise((_, reject) => {
    const fail = () => reject(new Error(`"${selector}" did not show within a minute.`))
    timer = setTimeout(fail, MAX_WAIT_MS)
  })
  try {
    return await Promise.race([promise, timeout])
  } finally {
    clearTimeout(timer)
  }
}

/** Repeats `step` until `isDone`. Throws after `maxMs`. */
export async function stepUntil(isDone, step, maxMs = MAX_WAIT_MS) {
  const deadline = Date.now() + maxMs
  while (!(await isDone())) {
    if (Date.now() > deadline) throw new Error(`Not done after ${maxMs / 1000} s: ${isDone}`)
    await step()
  }
}

/** Starts a local back end that serves the app in this folder. Returns its URL. */
export async function serve(app) {
  const args = ['--import', 'tsx', 'backend/main.ts', '--port', '0', '--app', app]
  const child = spawn(process.execPath, args, { cwd: root, stdio: ['ignore', 'pipe', 'inherit'] })
  process.on('exit', () => child.kill())
  for await (const line of createInterface({ input: child.stdout })) {
    if (line.startsWith('http')) return line.trim()
  }
  throw new Error('The local back end did not start.')
}

/**
 * Notes when an element first appears. Runs in the page, as polling from outside would slow the
 * page down.
 */
function watchFor(selector) {
  const isThere = () =>
    selector.startsWith('text=')
      ? document.body?.textContent.includes(selector.slice(5))
      : document.querySelector(selector)
  const watcher = new MutationObserver(() => {
    if (!isThere()) return
    watcher.disconnect()
    // The element becomes visible in the next frame.
    requestAnimationFrame(() => {
      window.seenAt_ = performance.now()
      window.tellSeen_?.(String(window.seenAt_))
    })
  })
  watcher.observe(document, { childList: true, subtree: true })
}

/** Counts the frames from the next click until this element appears. Runs in the page. */
function countFramesWithout(selector) {
  window.framesWithout_ = new Promise((resolve) => {
    let count = 0
    const checkFrame = () => {
      if (document.querySelector(selector)) return resolve(count)
      count++
      requestAnimationFrame(checkFrame)
    }
    addEventListener('click', () => requestAnimationFrame(checkFrame), {
      capture: true,
      once: true,
    })
  })
}

/** What the benchmarks work with: the app in a browser, and its local back end. */
export class Bench {
  constructor(browser, { app, empty, repeat }) {
    this.browser = browser
    this.app = app
    this.empty = empty
    this.repeat = repeat
  }

  /** Calls a test control of the local back end, such as `reset`, `notify` or `faults`. */
  async control(pathname, body = {}) {
    const response = await fetch(`${this.app}/control/${pathname}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    })
    if (!response.ok) throw new Error(await response.text())
    return (await response.json()).responseObject
  }

  /** Signs a person in and returns what the app would have stored, to pass to `phone`. */
  async storedSession(person = 'u-nabila') {
    const session = await this.control('sign-in', { person, deviceId: 'rn-bench' })
    return {
      'tarnivel-auth/user': JSON.stringify({
        ...session,
        isLogin: true,
        isFirstTime: false,
        isProfileComplete: true,
      }),
      'tarnivel-auth/isFirstTime': '{"isFirstTime":false}',
      'tarnivel-phone/device-id': 'bench',
    }
  }

  /**
   * Opens an empty page of the size of a phone, without cached files. `stored`: local storage from
   * an earlier visit.
   */
  async phone(stored = {}, url = this.app) {
    const context = await this.browser.newContext({
      viewport: { width: 390, height: 844 },
      deviceScaleFactor: 2,
      hasTouch: true,
      baseURL: url,
    })
    await context.addInitScript((entries) => {
      for (const [key, text] of Object.entries(entries)) {
        if (localStorage.getItem(key) === null) localStorage.setItem(key, text)
      }
    }, stored)
    const page = await context.newPage()
    const devtools = await context.newCDPSession(page)
    return { context, page, devtools }
  }

  /**
   * Milliseconds from opening the app to the first frame with this element. The page reports the
   * time itself: polling would add code to the page and make the start a third slower.
   */
  async timeToSee(selector, stored, url = this.app) {
    const { context, page, devtools } = await this.phone(stored, url)
    await devtools.send('Runtime.enable')
    await devtools.send('Runtime.addBinding', { name: 'tellSeen_' })
    const seen = new Promise((resolve) => devtools.once('Runtime.bindingCalled', resolve))
    await page.addInitScript(watchFor, selector)
    await page.waitForTimeout(WINDOW_SETTLE_MS)
    await page.goto('/', { waitUntil: 'commit' })
    const { payload } = await withTimeout(seen, selector)
    await context.close()
    return Number(payload)
  }

  /** Milliseconds from a press in the open app to the first frame with this element. */
  async timeFromPress(page, press, selector) {
    await page.evaluate(() => {
      window.seenAt_ = undefined
      const onPress = () => {
        window.pressedAt_ = performance.now()
      }
      addEventListener('pointerdown', onPress, { capture: true, once: true })
    })
    await page.evaluate(watchFor, selector)
    await press()
    const seen = await page.waitForFunction(() => window.seenAt_, null, { polling: 100 })
    return Math.round((await seen.jsonValue()) - (await page.evaluate(() => window.pressedAt_)))
  }

  /** How many frames are shown after a press before this element appears. */
  async framesWithout(page, press, selector) {
    await page.evaluate(countFramesWithout, selector)
    await press()
    return withTimeout(
      page.evaluate(() => window.framesWithout_),
      selector,
    )
  }

  async heapMegabytes(devtools) {
    await devtools.send('HeapProfiler.collectGarbage')
    const { usedSize } = await devtools.send('Runtime.getHeapUsage')
    return usedSize / 1024 / 1024
  }
}
