import { readdirSync, readFileSync } from 'node:fs'
import vm from 'node:vm'
import { bundleIn, Phone } from './phone.mjs'

const figures = new URL('figures/', import.meta.url)

/** Gives people phones with the app that was exported there. */
export function phonesWith(exported) {
  const app = new vm.Script(readFileSync(bundleIn(exported), 'utf8'), { filename: 'app.js' })
  return (person) => new Phone(app, person)
}

/** What everything in `figures` costs in that app, or in the files of these names. */
export async function measure(exported, names = []) {
  const take = phonesWith(exported)
  const wanted = names.length > 0 ? names : readdirSync(figures).map((file) => file.slice(0, -4))
  const costs = {}
  for (const name of wanted) {
    const { default: figure } = await import(new URL(`${name}.mjs`, figures))
    costs[name] = await figure(take)
  }
  return costs
}
