import { existsSync, statSync } from 'node:fs'
import path from 'node:path'
import { root, run } from '../run.mjs'
import { exportCommand } from './export.mjs'
import { createPhoneFactory, measureCosts } from './measure.mjs'

const exportFolder = path.join(root, 'dist/empty-android')

/** Whether the empty app was exported since package-lock.json last changed. */
function isUpToDate() {
  const packages = path.join(root, 'package-lock.json')
  return existsSync(exportFolder) && statSync(exportFolder).mtimeMs > statSync(packages).mtimeMs
}

/** What the start of an empty React Native app costs. Benchmarks give times relative to it. */
export async function measureEmptyStart() {
  if (!isUpToDate()) {
    const { args, env } = exportCommand(exportFolder)
    await run('expo', args, {
      cwd: path.join(root, 'scripts/bench/emptyApp'),
      env,
      onOutput: () => {},
    })
  }
  const { start } = await measureCosts(async (createPhone) => {
    const phone = createPhone({ words: 'Row 1' })
    return { start: await phone.count(() => phone.open()) }
  }, createPhoneFactory(exportFolder))
  return start
}
