import { readdirSync, readFileSync } from 'node:fs'
import vm from 'node:vm'
import { Phone } from './phone.mjs'
import { bundleIn } from './playedPhone.mjs'

const figures = new URL('figures/', import.meta.url)
const RUNS = 3

/**
 * Returns a function that creates a simulated phone with the exported app, for a person like those
 * in people.mjs.
 */
export function phonesWith(exported) {
  const app = new vm.Script(readFileSync(bundleIn(exported), 'utf8'), { filename: 'app.js' })
  return (person) => new Phone(app, person)
}

/**
 * Runs a benchmark several times and keeps the shortest times, as other programs can only make them
 * longer. The counts are the same in each run.
 */
export async function costsOf(figure, take) {
  const costs = await figure(take)
  for (let run = 1; run < RUNS; run++) {
    for (const [name, { ms }] of Object.entries(await figure(take))) {
      if (ms < costs[name].ms) costs[name].ms = ms
    }
  }
  return costs
}

/** Returns what the exported app costs in the benchmarks of `figures`, or only those in `names`. */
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
