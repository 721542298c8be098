import { existsSync, statSync } from 'node:fs'
import path from 'node:path'
import { root, run } from '../run.mjs'
import { exportTo } from './export.mjs'
import { costsOf, phonesWith } from './measure.mjs'

const exported = path.join(root, 'dist/empty-android')

/** Whether the empty app was exported since package-lock.json last changed. */
function isFresh() {
  const packages = path.join(root, 'package-lock.json')
  return existsSync(exported) && statSync(exported).mtimeMs > statSync(packages).mtimeMs
}

/** What the start of an empty React Native app costs. Benchmarks give times relative to it. */
export async function emptyStart() {
  if (!isFresh()) {
    const { args, env } = exportTo(exported)
    await run('expo', args, {
      cwd: path.join(root, 'scripts/bench/emptyApp'),
      env,
      onOutput: () => {},
    })
  }
  const { start } = await costsOf(async (take) => {
    const phone = take({ words: 'Row 1' })
    return { start: await phone.count(() => phone.open()) }
  }, phonesWith(exported))
  return start
}
