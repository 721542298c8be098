import path from 'node:path'
import { measureEmptyStart } from '../../phone/emptyApp.mjs'
import { exportCommand } from '../../phone/export.mjs'
import { runBenchmarks } from '../../phone/measure.mjs'
import { root, run } from '../../run.mjs'

/**
 * Counts the app's function calls, renders and requests on a simulated phone. The counts are the
 * same in each run. `time` in the result is relative to the start of an empty app.
 */
export default async function phone() {
  const emptyAppCost = await measureEmptyStart()
  const exportFolder = path.join(root, 'dist/android')
  const { args, env } = exportCommand(exportFolder)
  await run('expo', args, { env, onOutput: () => {} })
  const benchmarkCosts = Object.values(await runBenchmarks(exportFolder))
  const costsByName = Object.assign(
    { 'the start of an empty app': emptyAppCost },
    ...benchmarkCosts,
  )
  const results = Object.entries(costsByName).map(([name, { why, ms, ...cost }]) => [
    name,
    ms === undefined ? cost : { ...cost, time: Number((ms / emptyAppCost.ms).toFixed(2)) },
  ])
  return { phone: Object.fromEntries(results) }
}
