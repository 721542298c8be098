// node scripts/phone/check.mjs FOLDER [NAME …]: fails unless the phone's engine can read the Android bundle
// that was exported there, its first screens draw without an error, and each of the `figures` keeps to its
// budget. Beside that it tells their time, as a part of what an empty app takes for its start. Names measure
// only these. `--why` lists the requests and the functions that run most often, and `--accept` makes
// what was counted the budget.
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { phoneCompiler } from '../system.mjs'
import { emptyStart } from './emptyApp.mjs'
import { measure } from './measure.mjs'
import { bundleIn } from './playedPhone.mjs'

/** For what a feature adds to all screens, such as a route or a text. */
const ROOM = 1.02

const words = process.argv.slice(2)
const wants = (option) => words.includes(option)
const [folder, ...names] = words.filter((word) => !word.startsWith('--'))

function compile() {
  const compiler = phoneCompiler()
  if (!compiler) {
    console.log("Left out: the phone's engine has no compiler for this processor.")
    return true
  }
  const target = ['-emit-binary', '-O0', '-w', '-out', path.join(folder, 'index.hbc')]
  return spawnSync(compiler, [...target, bundleIn(folder)], { stdio: 'inherit' }).status === 0
}

function isWithin(name, { why, ms, ...cost }, budget = {}) {
  const parts = Object.entries(cost).map(([what, count]) => ({
    isGood: count <= budget[what] * ROOM,
    text: `${count} ${what} of ${budget[what] ?? 'no budget'}`,
  }))
  const isGood = parts.every((part) => part.isGood)
  const time = ms === undefined ? [] : [`time ${(ms / empty.ms).toFixed(2)}`]
  const told = [...parts.map(({ text }) => text), ...time]
  console.log(`${isGood ? '✓' : '✗'} ${name}: ${told.join(', ')}`)
  if (wants('--why')) for (const line of why) console.log(`  ${line}`)
  return isGood
}

function check([name, costs]) {
  const file = new URL(`budgets/${name}.json`, import.meta.url)
  const budgets = existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : {}
  const isGood = Object.entries(costs)
    .map(([figure, cost]) => isWithin(figure, cost, budgets[figure]))
    .every(Boolean)
  if (!wants('--accept')) return isGood
  const counted = Object.entries(costs).map(([figure, { why, ms, ...cost }]) => [figure, cost])
  writeFileSync(file, `${JSON.stringify(Object.fromEntries(counted), null, 2)}\n`)
  return true
}

if (names.length === 0 && !compile()) process.exit(1)
const empty = await emptyStart()
const isGood = Object.entries(await measure(folder, names))
  .map(check)
  .every(Boolean)
if (!isGood) {
  console.log('The app does more than before. `--why` shows what, `--accept` allows for it.')
}
process.exit(isGood ? 0 : 1)
