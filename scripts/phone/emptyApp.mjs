import { existsSync, statSync } from 'node:fs'
import path from 'node:path'
import { root, run } from '../run.mjs'
import { exportTo } from './export.mjs'
import { costsOf, phonesWith } from './measure.mjs'

const exported = path.join(root, 'dist/empty-android')

/** Of the packages that are installed now. */
function isFresh() {
  const packages = path.join(root, 'package-lock.json')
  return existsSync(exported) && statSync(exported).mtimeMs > statSync(packages).mtimeMs
}

/** What an empty app of the same toolkit costs at its start. Its time is the measure for all others. */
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
