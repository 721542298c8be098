// npm test: all checks and tests that must pass before a change is merged. Works on a fresh clone.
import { mkdirSync, readFileSync, rmSync } from 'node:fs'
import path from 'node:path'
import { exportCommand } from './phone/export.mjs'
import { root, tryRun } from './run.mjs'
import { buildWebApp, ensureChromium, ensureSettings, installPackages } from './setup.mjs'

const results = path.join(root, 'test-results')
const unitReport = path.join(results, 'unit.json')
const browserReport = path.join(results, 'browser.json')
const phoneReport = path.join(results, 'phone.json')

await installPackages()
mkdirSync(results, { recursive: true })

const failedSteps = []

/**
 * Runs one step. Prints its output only at the end, as other steps run in parallel. If the step has
 * passed, prints only the last lines.
 */
async function runStep(name, command, args, env) {
  const startedAt = Date.now()
  const output = []
  const status = await tryRun(command, args, { env, onOutput: (chunk) => output.push(chunk) })
  const seconds = Math.round((Date.now() - startedAt) / 1000)
  const isGood = status === 0
  if (!isGood) failedSteps.push(name)
  console.log(`\n${isGood ? '✓' : '✗'} ${name} (${seconds} s)`)
  process.stdout.write(Buffer.concat(output).subarray(isGood ? -2000 : 0))
  return isGood
}

const androidFolder = 'dist/android'

function bundleForAndroid() {
  const { args, env } = exportCommand(androidFolder)
  return runStep('Android bundle', 'expo', args, env)
}

async function testOnPhone() {
  await Promise.all([
    runStep('budgets on a phone', process.execPath, ['scripts/phone/check.mjs', androidFolder]),
    runStep('scenarios on a phone', process.execPath, [
      ...['scripts/phone/runScenarios.mjs', androidFolder, '--report', phoneReport],
    ]),
  ])
}

async function testInBrowser() {
  if (await ensureChromium()) {
    await runStep('browser tests', 'playwright', ['test'], {
      PLAYWRIGHT_JSON_OUTPUT_NAME: browserReport,
    })
  } else failedSteps.push('browser tests')
}

const readReport = (file) => {
  try {
    return JSON.parse(readFileSync(file, 'utf8'))
  } catch {
    return undefined
  }
}

// Removes old reports: they would be counted if a step fails before writing its own.
for (const report of [unitReport, browserReport, phoneReport]) rmSync(report, { force: true })
// On a busy machine, a test may take longer than Jest's default of five seconds.
const timeout = '--testTimeout=30000'
// Creates missing secrets first: the Android build needs them, but does not create them.
await ensureSettings()
const [isBuilt, isBundled] = await Promise.all([
  buildWebApp((...args) => runStep('browser build', ...args)),
  bundleForAndroid(),
  runStep('types', 'tsc', ['--noEmit']),
  runStep('types on a phone', 'tsc', ['-p', 'scripts/phone/types']),
  runStep('lint and format', 'biome', ['ci', '--colors=off', '--error-on-warnings', '.']),
  // Containers may set NODE_ENV to "production", in which React lacks functions that tests need.
  runStep(
    'unit tests',
    'jest',
    ['--maxWorkers=75%', timeout, '--json', `--outputFile=${unitReport}`],
    {
      NODE_ENV: 'test',
    },
  ),
])
await Promise.all([isBuilt && testInBrowser(), isBundled && testOnPhone()])

const unit = readReport(unitReport)
const browser = readReport(browserReport)?.stats
const phone = readReport(phoneReport)
const sumOf = (...counts) => counts.reduce((sum, count) => sum + (count ?? 0), 0)
const passed = sumOf(unit?.numPassedTests, browser?.expected, browser?.flaky, phone?.passed)
const failed = sumOf(unit?.numFailedTests, browser?.unexpected, phone?.failed)
if (failedSteps.length > 0) console.log(`\nFailed: ${failedSteps.join(', ')}`)
console.log(`\n${passed} passed, ${failed} failed`)
process.exit(failedSteps.length === 0 ? 0 : 1)
