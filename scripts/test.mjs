// npm test: everything that must hold before a change lands, on a fresh clone too.
import { spawn } from 'node:child_process'
import { mkdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { exportTo } from './phone/export.mjs'
import { buildWebApp, ensureChromium, environment, installPackages, root } from './setup.mjs'

const results = path.join(root, 'test-results')
const unitReport = path.join(results, 'unit.json')
const browserReport = path.join(results, 'browser.json')

installPackages()
const chromium = ensureChromium()
mkdirSync(results, { recursive: true })

/** Runs a step beside others and shows its output in one piece when it ends. */
function step(name, command, args, env = {}) {
  const started = Date.now()
  return new Promise((resolve) => {
    const child = spawn(command, args, { cwd: root, env: { ...environment, ...env } })
    const output = []
    for (const stream of [child.stdout, child.stderr]) {
      stream.on('data', (chunk) => output.push(chunk))
    }
    child.on('close', (status) => {
      const seconds = Math.round((Date.now() - started) / 1000)
      const isGood = status === 0
      console.log(`\n${isGood ? '✓' : '✗'} ${name} (${seconds} s)`)
      process.stdout.write(Buffer.concat(output).subarray(isGood ? -2000 : 0))
      resolve(isGood)
    })
  })
}

async function workOnPhone() {
  const folder = 'dist/android'
  const { args, env } = exportTo(folder)
  return (
    (await step('Android bundle', 'npx', args, env)) &&
    step('budgets on a phone', process.execPath, ['scripts/phone/check.mjs', folder])
  )
}

const read = (file) => {
  try {
    return JSON.parse(readFileSync(file, 'utf8'))
  } catch {
    return undefined
  }
}

// The tests of a busy machine may take longer than jest's five seconds.
const patience = '--testTimeout=30000'
const rules = [
  step('types', 'npx', ['tsc', '--noEmit']),
  step('lint and format', 'npx', ['biome', 'ci', '--colors=off', '.']),
  step('unit tests', 'npx', [
    'jest',
    '--maxWorkers=4',
    patience,
    '--json',
    `--outputFile=${unitReport}`,
  ]),
]
const good = await Promise.all(rules)
buildWebApp()
good.push(
  ...(await Promise.all([
    step('browser tests', 'npx', ['playwright', 'test'], {
      CHROMIUM_PATH: chromium,
      PLAYWRIGHT_JSON_OUTPUT_NAME: browserReport,
    }),
    workOnPhone(),
  ])),
)

const unit = read(unitReport)
const browser = read(browserReport)?.stats
const passed = (unit?.numPassedTests ?? 0) + (browser?.expected ?? 0) + (browser?.flaky ?? 0)
const failed = (unit?.numFailedTests ?? 0) + (browser?.unexpected ?? 0)
console.log(`\n${passed} passed, ${failed} failed`)
process.exit(good.every(Boolean) ? 0 : 1)
