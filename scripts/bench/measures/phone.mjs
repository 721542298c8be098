import path from 'node:path'
import { emptyStart } from '../../phone/emptyApp.mjs'
import { exportTo } from '../../phone/export.mjs'
import { measure } from '../../phone/measure.mjs'
import { root, run } from '../../run.mjs'

/**
 * Counts the app's function calls, renders and requests on a simulated phone. The counts are the
 * same in each run. `time` in the result is relative to the start of an empty app.
 */
export default async function phone() {
  const empty = await emptyStart()
  const exportFolder = path.join(root, 'dist/android')
  const { args, env } = exportTo(exportFolder)
  await run('expo', args, { env, onOutput: () => {} })
  const costs = Object.values(await measure(exportFolder))
  const figures = Object.assign({ 'the start of an empty app': empty }, ...costs)
  const results = Object.entries(figures).map(([name, { why, ms, ...cost }]) => [
    name,
    ms === undefined ? cost : { ...cost, time: Number((ms / empty.ms).toFixed(2)) },
  ])
  return { phone: Object.fromEntries(results) }
}
