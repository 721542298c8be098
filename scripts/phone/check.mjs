// node scripts/phone/check.mjs FOLDER [NAME …]: checks that the Android bundle in FOLDER compiles
// for the phone's engine, and that the work counted by the benchmarks stays within the budgets. Also
// prints times, relative to the start of an empty app. With NAMEs, runs only these benchmarks.
// `--why` lists the requests and the functions called most often; `--accept` saves the counts as the
// new budgets.
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { phoneCompiler } from '../system.mjs'
import { measureEmptyStart } from './emptyApp.mjs'
import { runBenchmarks } from './measure.mjs'
import { findBundle } from './simulatedPhone.mjs'

/** Tolerance of 2 %, for what a new feature adds to all screens, such as a route or a text. */
const TOLERANCE = 1.02

const args = process.argv.slice(2)
const hasOption = (option) => args.includes(option)
const [folder, ...names] = args.filter((word) => !word.startsWith('--'))

function compile() {
  const compiler = phoneCompiler()
  if (!compiler) {
    console.log("Left out: the phone's engine has no compiler for this processor.")
    return true
  }
  const target = ['-emit-binary', '-O0', '-w', '-out', path.join(folder, 'index.hbc')]
  return spawnSync(compiler, [...target, findBundle(folder)], { stdio: 'inherit' }).status === 0
}

function isWithinBudget(name, { why, ms, ...cost }, budget = {}) {
  const counts = Object.entries(cost).map(([unit, count]) => ({
    isWithinLimit: count <= budget[unit] * TOLERANCE,
    text: `${count} ${unit} of ${budget[unit] ?? 'no budget'}`,
  }))
  const isGood = counts.every((part) => part.isWithinLimit)
  const time = ms === undefined ? [] : [`time ${(ms / emptyAppCost.ms).toFixed(2)}`]
  const summary = [...counts.map(({ text }) => text), ...time]
  console.log(`${isGood ? '✓' : '✗'} ${name}: ${summary.join(', ')}`)
  if (hasOption('--why')) for (const line of why) console.log(`  ${line}`)
  return isGood
}

function check([name, costs]) {
  const file = new URL(`budgets/${name}.json`, import.meta.url)
  const budgets = existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : {}
  const isGood = Object.entries(costs)
    .map(([costName, cost]) => isWithinBudget(costName, cost, budgets[costName]))
    .every(Boolean)
  if (!hasOption('--accept')) return isGood
  const newBudgets = Object.entries(costs).map(([costName, { why, ms, ...cost }]) => [
    costName,
    cost,
  ])
  writeFileSync(file, `${JSON.stringify(Object.fromEntries(newBudgets), null, 2)}\n`)
  return true
}

if (names.length === 0 && !compile()) process.exit(1)
const emptyAppCost = await measureEmptyStart()
const isGood = Object.entries(await runBenchmarks(folder, names))
  .map(check)
  .every(Boolean)
if (!isGood) {
  console.log('The app does more than before. `--why` shows what, `--accept` allows for it.')
}
process.exit(isGood ? 0 : 1)
