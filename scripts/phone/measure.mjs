import { readdirSync, readFileSync } from 'node:fs'
import vm from 'node:vm'
import { Phone } from './phone.mjs'
import { bundleIn } from './playedPhone.mjs'

const figures = new URL('figures/', import.meta.url)
const RUNS = 3

/** Gives people phones with the app that was exported there. */
export function phonesWith(exported) {
  const app = new vm.Script(readFileSync(bundleIn(exported), 'utf8'), { filename: 'app.js' })
  return (person) => new Phone(app, person)
}

/** The counts are the same each time. Of the times the shortest says most: the rest is other programs'. */
export async function costsOf(figure, take) {
  const costs = await figure(take)
  for (let run = 1; run < RUNS; run++) {
    for (const [name, { ms }] of Object.entries(await figure(take))) {
      if (ms < costs[name].ms) costs[name].ms = ms
    }
  }
  return costs
}

/** What everything in `figures` costs in that app, or in the files of these names. */
export async function measure(exported, names = []) {
  const take = phonesWith(exported)
  const wanted = names.length > 0 ? names : readdirSync(figures).map((file) => file.slice(0, -4))
  const costs = {}
  for (const name of wanted) {
    const { default: figure } = await import(new URL(`${name}.mjs`, figures))
    costs[name] = await costsOf(figure, take)
  }
  return costs
}
