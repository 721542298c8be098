import { readdirSync, readFileSync } from 'node:fs'
import vm from 'node:vm'
import { Phone } from './phone.mjs'
import { findBundle } from './simulatedPhone.mjs'

const benchmarksFolder = new URL('benchmarks/', import.meta.url)
const RUNS = 3

/**
 * Returns a function that creates a simulated phone with the exported app, for a person like those
 * in people.mjs.
 */
export function createPhoneFactory(exportFolder) {
  const app = new vm.Script(readFileSync(findBundle(exportFolder), 'utf8'), { filename: 'app.js' })
  return (person) => new Phone(app, person)
}

/**
 * Runs a benchmark several times and keeps the shortest times, as other programs can only make them
 * longer. The counts are the same in each run.
 */
export async function measureCosts(benchmark, createPhone) {
  const costs = await benchmark(createPhone)
  for (let run = 1; run < RUNS; run++) {
    for (const [name, { ms }] of Object.entries(await benchmark(createPhone))) {
      if (ms < costs[name].ms) costs[name].ms = ms
    }
  }
  return costs
}

/** Returns what the exported app costs in all benchmarks, or only in those named. */
export async function runBenchmarks(exportFolder, names = []) {
  const createPhone = createPhoneFactory(exportFolder)
  const selected =
    names.length > 0 ? names : readdirSync(benchmarksFolder).map((file) => file.slice(0, -4))
  const costs = {}
  for (const name of selected) {
    const { default: benchmark } = await import(new URL(`${name}.mjs`, benchmarksFolder))
    costs[name] = await measureCosts(benchmark, createPhone)
  }
  return costs
}
