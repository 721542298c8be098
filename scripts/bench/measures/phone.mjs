import path from 'node:path'
import { exportTo } from '../../phone/export.mjs'
import { measure, phonesWith } from '../../phone/measure.mjs'
import { root, run } from '../../run.mjs'

async function build(folder, cwd) {
  const exported = path.join(root, 'dist', folder)
  const { args, env } = exportTo(exported)
  await run('expo', args, { cwd, env, onOutput: () => {} })
  return exported
}

/** What the app does on a phone, counted: the same at each run. */
export default async function phone() {
  const emptyApp = await build('empty-android', path.join(root, 'scripts/bench/emptyApp'))
  const empty = phonesWith(emptyApp)({ words: 'Row 1' })
  const emptyStart = await empty.count(() => empty.open())
  const costs = Object.values(await measure(await build('android', root)))
  const figures = Object.assign({ 'the start of an empty app': emptyStart }, ...costs)
  for (const cost of Object.values(figures)) delete cost.why
  return { phone: figures }
}
