import { readFileSync } from 'node:fs'
import path from 'node:path'
import { gzipSync } from 'node:zlib'
import { root } from '../../run.mjs'
import { median } from '../bench.mjs'

/** Compressed size of the scripts that index.html loads. */
function bundleKilobytes(app) {
  const read = (...names) => readFileSync(path.join(root, app, ...names))
  const files = [...`${read('index.html')}`.matchAll(/<script[^>]* src="([^"]+)"/g)]
  const bytes = files.reduce((sum, [, name]) => sum + gzipSync(read(name)).length, 0)
  return Math.round(bytes / 1024)
}

const ROUNDS = 7

/** Measures how fast the app starts, compared with an empty React Native app. */
export default async function start(bench) {
  const session = await bench.storedSession()
  const firstRun = { 'tarnivel-auth/isFirstTime': '{"isFirstTime":false}' }
  const starts = {
    empty: () => bench.timeToSee('text=Row 1', {}, bench.empty),
    signInScreen: () => bench.timeToSee('[data-testid="LoginScreen"]', firstRun),
    tabs: () => bench.timeToSee('[role="tab"], [role="tablist"] a', session),
    firstPost: () => bench.timeToSee('[data-testid^="post-"]', session),
  }
  // Measures the starts in turn, so that a busy moment of this machine affects all of them.
  const times = Object.fromEntries(Object.keys(starts).map((name) => [name, []]))
  for (let round = 0; round < ROUNDS; round++) {
    for (const [name, run] of Object.entries(starts)) times[name].push(await run())
  }
  const emptyMs = median(times.empty)
  const results = Object.entries(times).map(([name, startTimes]) => {
    const ms = median(startTimes)
    return [name, { ms: Math.round(ms), timesEmpty: Number((ms / emptyMs).toFixed(2)) }]
  })
  return {
    bundleKb: { app: bundleKilobytes('dist/web'), empty: bundleKilobytes('dist/empty') },
    ...Object.fromEntries(results),
  }
}
