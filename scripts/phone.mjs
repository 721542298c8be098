// npm run phone: runs the files in phone/scenarios and saves screenshots of the Android app, next to
// the browser's, in test-results/phone. `npm run phone -- contest` runs only that scenario.
import { rmSync } from 'node:fs'
import path from 'node:path'
import { exportCommand } from './phone/export.mjs'
import { root, run, tryRun } from './run.mjs'
import { buildWebApp, ensureChromium, installPackages } from './setup.mjs'

await installPackages()
if (!(await ensureChromium())) process.exit(1)
await buildWebApp()
const { args, env } = exportCommand('dist/android')
await run('expo', args, { env, onOutput: () => {} })
const pictures = path.join(root, 'test-results/phone')
rmSync(pictures, { recursive: true, force: true })
const scenarios = process.argv.slice(2)
const scenarioArgs = [
  'scripts/phone/runScenarios.mjs',
  'dist/android',
  '--pictures',
  pictures,
  ...scenarios,
]
process.exit(await tryRun(process.execPath, scenarioArgs))
