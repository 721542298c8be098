// node scripts/phone/runScenarios.mjs FOLDER [NAME …]: runs all scenarios, or only those named, with
// the Android bundle in FOLDER and the local back end: once in English, once in Bengali with large
// texts and dark colours. Fails if a step of a scenario fails, if the app has an error, or if
// a text cannot be read or reached. `--pictures FOLDER` saves screenshots there, side by side with
// the browser's; `--report FILE` saves how many runs passed and failed.
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { parseArgs } from 'node:util'
import vm from 'node:vm'
import { loadTypeScript } from '../setup.mjs'
import { BrowserPhone } from './runner/browserPhone.mjs'
import { patchForOneThread } from './runner/changes.mjs'
import { ScenarioPhone } from './runner/scenarioPhone.mjs'
import { findFaults } from './screen/faults.mjs'
import { findBundle } from './simulatedPhone.mjs'

const scenarioFolder = new URL('scenarios/', import.meta.url)
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { pictures: { type: 'string' }, report: { type: 'string' } },
})
const [folder, ...names] = positionals
const { pictures: pictureFolder, report: reportFile } = values
/** The phone settings with which each scenario runs. */
const SETTINGS = [
  { language: 'en', fontScale: 1, colours: 'light' },
  { language: 'bn', fontScale: 1.3, colours: 'dark' },
]

const code = patchForOneThread(readFileSync(findBundle(folder), 'utf8'))
const app = new vm.Script(code, { filename: 'app.js' })
const { startServer } = await loadTypeScript('backend/server.ts')
const { address } = await startServer()
const { createApiClient, createStores } = await import('./runner/server.mjs')
const server = createApiClient(address)
const camera = pictureFolder && (await (await import('./runner/camera.mjs')).openCamera(address))
if (pictureFolder) mkdirSync(pictureFolder, { recursive: true })

/** Runs a scenario with new phones. The scenario calls `look` to check and photograph a screen. */
async function runScenario(name, look, newPhone, language) {
  const { default: scenario } = await import(new URL(`${name}.mjs`, scenarioFolder))
  await server.control('reset')
  const phones = []
  const open = async (person, { isNew } = {}) => {
    const id = `phone-${phones.length}`
    const session = person && (await server.signIn(person, `rn-${id}`))
    const phone = newPhone({ id, stored: createStores({ session, isNew, language }) })
    phones.push(phone)
    await phone.open()
    return phone
  }
  try {
    await scenario({ open, look, server })
  } catch (error) {
    for (const [i, phone] of phones.entries()) await look(phone, `failed-${i + 1}`)
    error.stack = [error.stack, ...phones.flatMap((phone) => phone.notes())].join('\n')
    throw error
  } finally {
    for (const phone of phones) await phone.end()
  }
}

async function checkScenario(name, settings) {
  const faults = []
  const screenshots = new Map()
  const look = async (phone, screenName) => {
    for (const fault of findFaults(phone.screen)) faults.push(`${screenName}: ${fault}`)
    if (camera) screenshots.set(screenName, [await camera.take(phone.screen)])
  }
  const newPhone = (options) => new ScenarioPhone(app, { address, ...settings, ...options })
  try {
    await runScenario(name, look, newPhone, settings.language)
    if (faults.length > 0) throw new Error(faults.join('\n'))
  } finally {
    if (camera) await savePictures(name, screenshots, settings)
  }
}

/**
 * Runs the scenario in a browser too, as far as it works there. Saves each screen of the phone side
 * by side with the browser's.
 */
async function savePictures(name, screenshots, settings) {
  const { language } = settings
  const look = async (phone, screenName) => screenshots.get(screenName)?.push(await phone.picture())
  const newPhone = (options) =>
    new BrowserPhone(camera.browser, { address, ...settings, ...options })
  await runScenario(name, look, newPhone, language).catch((error) => {
    console.log(`  In the browser: ${error.message.split('\n')[0]}`)
  })
  for (const [screenName, images] of screenshots) {
    await camera.keep(path.join(pictureFolder, `${name}-${screenName}-${language}.png`), images)
  }
}

const scenarioNames =
  names.length > 0 ? names : readdirSync(scenarioFolder).map((file) => path.parse(file).name)
const counts = { passed: 0, failed: 0 }
for (const settings of SETTINGS) {
  for (const name of scenarioNames) {
    const startedAt = Date.now()
    const error = await checkScenario(name, settings).catch((error) => error)
    counts[error ? 'failed' : 'passed'] += 1
    console.log(`${error ? '✗' : '✓'} ${name}, ${settings.language} (${Date.now() - startedAt} ms)`)
    if (error) console.log(String(error.stack).slice(0, 3000))
  }
}
await camera?.close()
if (reportFile) writeFileSync(reportFile, JSON.stringify(counts))
process.exit(counts.failed > 0 ? 1 : 0)
