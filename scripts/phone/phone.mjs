// A simulated phone that counts the app's function calls, renders and requests. The counts are the
// same in each run.
import { Session } from 'node:inspector'
import v8 from 'node:v8'
import vm from 'node:vm'
import { SimulatedPhone } from './simulatedPhone.mjs'

const MAX_WAIT_MS = 20_000
const FRAME_MS = 16
/** How many points a slow finger moves per frame. */
const SCROLL_STEP = 50

// Makes Node work like the phone's engine: compile all code in advance, and do not optimise it
// while it runs.
for (const flag of ['--no-lazy', '--no-flush-bytecode', '--no-sparkplug', '--no-opt']) {
  v8.setFlagsFromString(flag)
}
v8.setFlagsFromString('--expose-gc')
const collectGarbage = vm.runInNewContext('gc')

const profiler = new Session()
profiler.connect()
profiler.post('Profiler.enable')
profiler.post('Profiler.startPreciseCoverage', { callCount: true, detailed: false })

function findResponse(responses, url) {
  if (!responses) return { status: 404, text: '{"success":false,"message":"No"}' }
  const [, response = []] = Object.entries(responses).find(([name]) => url.includes(name)) ?? []
  return { status: 200, text: JSON.stringify({ success: true, responseObject: response }) }
}

/** CPU time that this process has used so far: waiting for other programs does not count. */
function cpuTimeMs() {
  const { user, system } = process.cpuUsage()
  return (user + system) / 1000
}

/** The app's functions that have run since this was last called, and how often. */
function takeCalledFunctions() {
  let functions = []
  profiler.post('Profiler.takePreciseCoverage', (error, coverage) => {
    if (error) throw error
    const app = coverage.result.filter(({ url }) => url === 'app.js')
    functions = app.flatMap(({ functions }) =>
      functions.map(({ functionName: name, ranges: [{ count, startOffset: at }] }) => ({
        name,
        at,
        count,
      })),
    )
  })
  return functions.filter(({ count }) => count > 0)
}

export class Phone extends SimulatedPhone {
  #words
  #changes = 0
  #systemMs = 0
  #asked = []

  /**
   * `words`: a text on the first screen; `stored`: contents of the encrypted stores; `answers`: the
   * server's responses, by a part of the URL. Other requests get an empty list; without `answers`,
   * all get a 404.
   */
  constructor(bundle, { words, stored, answers }) {
    super(bundle, {
      stored,
      uuid: () => '',
      request: ({ address: url }, respond) => {
        this.clock.start(() => {
          this.#asked.push(new URL(url).pathname + new URL(url).search)
          respond(findResponse(answers, url))
        })
      },
      onDrawn: () => {
        this.#changes += 1
      },
      /**
       * On a phone, native code does this work on another thread, so it is not counted as the app's
       * time.
       */
      onOtherThread: (work) => {
        const startMs = cpuTimeMs()
        work()
        this.#systemMs += cpuTimeMs() - startMs
      },
    })
    this.#words = words
  }

  async open() {
    this.start()
    await this.see(this.#words)
  }

  /** Advances the phone's clock by `ms`. Throws if the app has had an error. */
  async wait(ms) {
    await this.clock.run(ms)
    this.throwAppErrors()
  }

  /** Waits until the app has rendered a view with this accessibility label, test id or text. */
  async see(name) {
    let checkedChange
    const isSeen = await this.clock.run(MAX_WAIT_MS, () => {
      if (this.system.errors.length > 0) return true
      if (checkedChange === this.#changes) return false
      checkedChange = this.#changes
      return this.system.has(name)
    })
    this.throwAppErrors()
    if (!isSeen) throw new Error(`"${name}" did not come. Drawn: ${this.system.texts()}`)
  }

  /**
   * Presses the view with this name. With several names, each is searched for inside the view found
   * before it.
   */
  async press(...names) {
    await this.see(names[0])
    await this.tap((isDown) => this.system.touch(names, isDown))
  }

  /** Scrolls the list with this name between two positions, as a slow finger does. */
  async scroll(name, { from = 0, to }) {
    const step = from < to ? SCROLL_STEP : -SCROLL_STEP
    for (let y = from; y !== to; ) {
      y = step > 0 ? Math.min(to, y + step) : Math.max(to, y + step)
      this.system.scroll(name, y)
      await this.clock.run(FRAME_MS)
    }
  }

  /**
   * Counts the components from the app's root down to a view: React goes through all of them for
   * each change in the view.
   */
  layersAround(...names) {
    const layers = [...this.system.layersAround(names)]
    return { layers: layers.length, why: layers }
  }

  /** Sends the app an event of a native view, such as a slider. Finds the view as `press` does. */
  send(names, event, payload = {}) {
    this.system.send(names, event, JSON.stringify(payload))
  }

  /** Sends the app an event from the server, over the web socket. */
  receive(event, payload) {
    this.system.say(event, JSON.stringify(payload))
  }

  /**
   * Counts what the app does during `work`: function calls, renders, answered requests and CPU
   * time. `why`: the requests, and the functions called most often.
   */
  async count(work) {
    takeCalledFunctions()
    const requestCount = this.#asked.length
    collectGarbage()
    const startMs = cpuTimeMs() - this.#systemMs
    await work()
    const ms = cpuTimeMs() - this.#systemMs - startMs
    this.throwAppErrors()
    const functions = takeCalledFunctions().toSorted((a, b) => b.count - a.count)
    const requests = this.#asked.slice(requestCount)
    return {
      calls: functions.reduce((sum, { count }) => sum + count, 0),
      drawings: functions.find(({ name }) => name === 'commitRoot')?.count ?? 0,
      requests: requests.length,
      ms,
      why: [...requests, ...functions.slice(0, 80).map(({ count, name }) => `${count} ${name}`)],
    }
  }
}
