import { readdirSync, readFileSync, statSync } from 'node:fs'
import path from 'node:path'
import { gzipSync } from 'node:zlib'
import { root } from '../../run.mjs'

function bundleKilobytes(app) {
  const folder = path.join(root, app, '_expo/static/js/web')
  const files = readdirSync(folder).filter((name) => name.endsWith('.js'))
  const first = files
    .map((name) => path.join(folder, name))
    .sort((a, b) => statSync(b).size - statSync(a).size)[0]
  return Math.round(gzipSync(readFileSync(first)).length / 1024)
}

/** How soon the app is there, beside an empty one of the same toolkit. */
export default async function start(bench) {
  const session = await bench.storedSession()
  const emptyFirstListMs = await bench.timeToSee('text=Row 1', {}, bench.empty)
  const compared = (ms) => ({ ms, timesEmpty: Number((ms / emptyFirstListMs).toFixed(2)) })
  const firstRun = { 'tarnivel-auth/isFirstTime': '{"isFirstTime":false}' }
  return {
    bundleKb: { app: bundleKilobytes('dist/web'), empty: bundleKilobytes('dist/empty') },
    emptyFirstListMs,
    signInScreen: compared(await bench.timeToSee('[data-testid="LoginScreen"]', firstRun)),
    tabs: compared(await bench.timeToSee('[role="tab"], [role="tablist"] a', session)),
    firstPost: compared(await bench.timeToSee('[data-testid^="post-"]', session)),
  }
}
