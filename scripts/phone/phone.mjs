// Runs an Android bundle as a phone does: its JavaScript alone, without anything of a browser or of
// Node, with stand-ins for the system's side. Each run is the same to the last function call.
import { readdirSync, readFileSync } from 'node:fs'
import { Session } from 'node:inspector'
import path from 'node:path'
import v8 from 'node:v8'
import vm from 'node:vm'
import { Clock } from './clock.mjs'

const LONGEST_MS = 20_000
const RUN =
  "RN$AppRegistry.runApplication('main', { rootTag: 1, initialProps: {}, fabric: true }, 0)"
const FRAME_MS = 16
const TOUCH_MS = 50
/** How far a slow finger moves in a frame. */
const STEP = 50

// As the phone's engine does: all code is compiled ahead, and none is made faster while it runs.
for (const flag of ['--no-lazy', '--no-flush-bytecode', '--no-sparkplug', '--no-opt']) {
  v8.setFlagsFromString(flag)
}
v8.setFlagsFromString('--expose-gc')
const collectGarbage = vm.runInNewContext('gc')

const read = (file) => readFileSync(new URL(file, import.meta.url), 'utf8')
const { version } = JSON.parse(read('../../node_modules/react-native-nitro-modules/package.json'))
/** Both worlds have these files, and each one its own records. */
const shared = ['native', 'scroller'].map(
  (name) => `files['./${name}'] = ((module) => {${read(`${name}.js`)}\nreturn module.exports})({})`,
)
const system = new vm.Script(
  `{const files = {}; const require = (name) => files[name]\n${shared.join('\n')}\n${read('system.js')}}`,
  { filename: 'system.js' },
)

/** The file with the JavaScript of an export to this folder. */
export function bundleIn(exported) {
  const folder = path.join(exported, '_expo/static/js/android')
  const name = readdirSync(folder).find((file) => file.endsWith('.js'))
  return path.join(folder, name)
}

const profiler = new Session()
profiler.connect()
profiler.post('Profiler.enable')
profiler.post('Profiler.startPreciseCoverage', { callCount: true, detailed: false })

/** The processor's time so far, however busy the machine is. */
function workedMs() {
  const { user, system } = process.cpuUsage()
  return (user + system) / 1000
}

/** The app's functions that ran since the last look, with how often each did. */
function functionsRun() {
  let run = []
  profiler.post('Profiler.takePreciseCoverage', (error, reply) => {
    if (error) throw error
    const app = reply.result.filter(({ url }) => url === 'app.js')
    run = app.flatMap(({ functions }) =>
      functions.map(({ functionName: name, ranges: [{ count, startOffset: at }] }) => ({
        name,
        at,
        count,
      })),
    )
  })
  return run.filter(({ count }) => count > 0)
}

export class Phone {
  #clock = new Clock()
  #phone
  #context
  #bundle
  #words
  #changes = 0
  #systemMs = 0
  #asked = []

  /**
   * `words`: what the first screen shows; `stored`: the texts in the phone's stores; `answers`: what
   * the server has for the addresses that hold a name, an empty list for all others. Without any it
   * refuses everything.
   */
  constructor(bundle, { words, stored = {}, answers }) {
    const clock = this.#clock
    const stop = (id) => clock.stop(id)
    const host = {
      nitroVersion: version,
      stored,
      answer: (address) => {
        this.#asked.push(new URL(address).pathname + new URL(address).search)
        if (!answers) return undefined
        const [, answer = []] =
          Object.entries(answers).find(([name]) => address.includes(name)) ?? []
        return JSON.stringify({ success: true, responseObject: answer })
      },
      onDrawn: () => {
        this.#changes += 1
      },
      /** What the system's side of a phone does on another thread is none of the app's time. */
      onOtherThread: (work) => {
        const before = workedMs()
        work()
        this.#systemMs += workedMs() - before
      },
      now: () => clock.now,
      setTimeout: (run, ms, ...given) => clock.start(() => run(...given), ms),
      setInterval: (run, ms, ...given) => clock.start(() => run(...given), ms, ms),
      setImmediate: (run, ...given) => clock.start(() => run(...given)),
      queueMicrotask: (run) => queueMicrotask(run),
      clearTimeout: stop,
      clearInterval: stop,
      clearImmediate: stop,
    }
    this.#context = vm.createContext({ host })
    system.runInContext(this.#context)
    this.#phone = this.#context.phone
    this.#bundle = bundle
    this.#words = words
  }

  /** A press on the app's icon. */
  async open() {
    this.#bundle.runInContext(this.#context)
    vm.runInContext(RUN, this.#context)
    await this.see(this.#words)
  }

  /** A link to the app, pressed elsewhere. */
  link(address) {
    this.#phone.link(address)
  }

  /** Lets the app be for so long. Any error of its own is one here. */
  async wait(ms) {
    await this.#clock.run(ms)
    this.#check()
  }

  /**
   * Waits until something of this name is on the screen: a label for screen readers, a test id or a
   * text.
   */
  async see(name) {
    let looked
    const isSeen = await this.#clock.run(LONGEST_MS, () => {
      if (this.#phone.errors.length > 0) return true
      if (looked === this.#changes) return false
      looked = this.#changes
      return this.#phone.has(name)
    })
    this.#check()
    if (!isSeen) throw new Error(`"${name}" did not come. Drawn: ${this.#phone.texts()}`)
  }

  /** Touches what has this name; with several names, what has the last one inside of the others. */
  async press(...names) {
    await this.see(names[0])
    this.#phone.touch(names, true)
    await this.#clock.run(TOUCH_MS)
    this.#phone.touch(names, false)
  }

  /** Scrolls the list of this name there, as a slow finger does. */
  async scroll(name, { from = 0, to }) {
    const step = from < to ? STEP : -STEP
    for (let y = from; y !== to; ) {
      y = step > 0 ? Math.min(to, y + step) : Math.max(to, y + step)
      this.#phone.scroll(name, y)
      await this.#clock.run(FRAME_MS)
    }
  }

  /** The components around what has the last of these names: each change in it walks through them. */
  layersAround(...names) {
    const layers = [...this.#phone.layersAround(names)]
    return { layers: layers.length, why: layers }
  }

  /** An event of the system's own views, such as a slider's, at what has the last of these names. */
  send(names, event, facts = {}) {
    this.#phone.send(names, event, JSON.stringify(facts))
  }

  /** A live event of the server. */
  receive(event, payload) {
    this.#phone.receive(event, JSON.stringify(payload))
  }

  /**
   * What this work costs: how many functions of the app run, how often it draws, how many requests are
   * answered, and the time for all that, without the help that engines of larger machines have. `why`:
   * the requests, and the functions that run most often.
   */
  async count(work) {
    functionsRun()
    const before = this.#asked.length
    collectGarbage()
    const start = workedMs() - this.#systemMs
    await work()
    const ms = workedMs() - this.#systemMs - start
    this.#check()
    const run = functionsRun().toSorted((one, other) => other.count - one.count)
    const asked = this.#asked.slice(before)
    return {
      calls: run.reduce((sum, { count }) => sum + count, 0),
      drawings: run.find(({ name }) => name === 'commitRoot')?.count ?? 0,
      requests: asked.length,
      ms,
      why: [...asked, ...run.slice(0, 80).map(({ count, name }) => `${count} ${name}`)],
    }
  }

  #check() {
    const { errors } = this.#phone
    if (errors.length) throw new Error(errors.slice(0, 3).join('\n'))
  }
}
