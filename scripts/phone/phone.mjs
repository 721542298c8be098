// Runs an Android bundle as a phone does: its JavaScript alone, without anything of a browser or of
// Node, with stand-ins for the system's side.
import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import vm from 'node:vm'

const LONGEST_MS = 20_000

const read = (file) => readFileSync(new URL(file, import.meta.url), 'utf8')
const { version } = JSON.parse(read('../../node_modules/react-native-nitro-modules/package.json'))

/** The JavaScript of an export to this folder. */
export function bundleIn(exported) {
  const folder = path.join(exported, '_expo/static/js/android')
  return path.join(
    folder,
    readdirSync(folder).find((file) => file.endsWith('.js')),
  )
}

/**
 * `stored`: the texts in the phone's stores; `answer` gives the server's reply to an address;
 * `onDrawn` gets the texts on the screen whenever the app has drawn.
 */
function start(bundle, { stored = {}, answer = () => null, onDrawn }) {
  const host = {
    nitroVersion: version,
    stored,
    answer: (address) => JSON.stringify(answer(address) ?? null),
    onDrawn: (texts) => onDrawn([...texts]),
    now: () => performance.now(),
    setTimeout: (...given) => setTimeout(...given),
    setInterval: (...given) => setInterval(...given),
    setImmediate: (...given) => setImmediate(...given),
    queueMicrotask: (task) => queueMicrotask(task),
    clearTimeout: (timer) => clearTimeout(timer),
    clearInterval: (timer) => clearInterval(timer),
    clearImmediate: (timer) => clearImmediate(timer),
  }
  const phone = vm.createContext({ host })
  vm.runInContext(`{${read('system.js')}}`, phone, { filename: 'system.js' })
  const app = new vm.Script(readFileSync(bundle, 'utf8'), { filename: 'index.js' })
  // A phone reads the app's code in its compiled form.
  const before = process.cpuUsage()
  app.runInContext(phone)
  const run =
    "RN$AppRegistry.runApplication('main', { rootTag: 1, initialProps: {}, fabric: true }, 0)"
  vm.runInContext(run, phone)
  return {
    look: () => JSON.parse(phone.phoneState()),
    processorMs: () => Math.round(process.cpuUsage(before).user / 1000),
  }
}

/**
 * Gives the processor time until `words` were drawn, and calls `onSeen` at that moment. Any error of
 * the app before that is one here.
 */
export function timeToSee(bundle, { words, onSeen, ...given }) {
  const started = performance.now()
  let seenMs
  const onDrawn = (texts) => {
    if (seenMs !== undefined || !texts.some((text) => text.includes(words))) return
    // What the app does in the same turn still comes before the screen shows anything.
    seenMs = Number.POSITIVE_INFINITY
    setImmediate(() => {
      seenMs = processorMs()
      onSeen?.()
    })
  }
  const { look, processorMs } = start(bundle, { ...given, onDrawn })
  return new Promise((resolve, reject) => {
    const timer = setInterval(() => {
      const { errors, drawn } = look()
      const isThere = Number.isFinite(seenMs)
      const isLate = performance.now() - started > LONGEST_MS
      if (errors.length === 0 && !isThere && !isLate) return
      clearInterval(timer)
      if (errors.length === 0 && isThere) return resolve(seenMs)
      const said = [
        `"${words}" did not come.`,
        ...errors.slice(0, 3),
        `Drawn: ${drawn.join(' | ')}`,
      ]
      reject(new Error(said.join('\n')))
    }, 10)
  })
}
