// Runs an Android bundle as a phone does: its JavaScript alone, without anything of a browser or of
// Node, with stand-ins for the system's side.
import { randomUUID } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import vm from 'node:vm'
import { Clock } from './clock.mjs'

// Where the app's people live.
process.env.TZ ??= 'Asia/Dhaka'

const RUN =
  "RN$AppRegistry.runApplication('main', { rootTag: 1, initialProps: {}, fabric: true }, 0)"
const TOUCH_MS = 50

const read = (file) => readFileSync(new URL(file, import.meta.url), 'utf8')
const known = read('engine.txt')
const { version } = JSON.parse(read('../../node_modules/react-native-nitro-modules/package.json'))

const files = ['engine', 'events', 'native', 'scroller', 'drawing', 'system']
for (const name of readdirSync(new URL('device', import.meta.url)))
  files.push(`device/${name.slice(0, -3)}`)
const nameOf = (file) => file.split('/').at(-1)
const modules = files.map((file) => `${nameOf(file)}(module, require) {${read(`${file}.js`)}\n}`)

/** The system's side. It runs in the app's own world, since each world has its own records. */
const system = new vm.Script(
  `{
    const modules = {${modules.join(',\n')}}
    const loaded = {}
    const load = (file) => {
      const name = file.split('/').at(-1)
      if (!loaded[name]) modules[name]((loaded[name] = {}), load)
      return loaded[name].exports
    }
    load('system')
  }`,
  { filename: 'system.js' },
)

/** The file with the JavaScript of an export to this folder. */
export function bundleIn(exported) {
  const folder = path.join(exported, '_expo/static/js/android')
  const name = readdirSync(folder).find((file) => file.endsWith('.js'))
  return path.join(folder, name)
}

export class PlayedPhone {
  clock = new Clock()
  #context
  #bundle

  /** `stored`: the texts in the phone's stores; `host`: what else its system asks of Node. */
  constructor(bundle, { stored = {}, ...host }) {
    const { clock } = this
    const stop = (id) => clock.stop(id)
    this.#context = vm.createContext({
      host: {
        known,
        nitroVersion: version,
        stored,
        uuid: () => randomUUID(),
        atob,
        btoa,
        onDrawn: () => {},
        onOtherThread: (work) => work(),
        now: () => clock.now,
        setTimeout: (run, ms, ...given) => clock.start(() => run(...given), ms),
        setInterval: (run, ms, ...given) => clock.start(() => run(...given), ms, ms),
        setImmediate: (run, ...given) => clock.start(() => run(...given)),
        queueMicrotask: (run) => queueMicrotask(run),
        clearTimeout: stop,
        clearInterval: stop,
        clearImmediate: stop,
        ...host,
      },
    })
    system.runInContext(this.#context)
    this.system = this.#context.phone
    this.#bundle = bundle
  }

  /** A press on the app's icon. */
  start() {
    this.#bundle.runInContext(this.#context)
    vm.runInContext(RUN, this.#context)
  }

  /** A link to the app, pressed elsewhere. */
  link(address) {
    this.system.emit('url', { url: address })
  }

  /** A finger goes down and up again. `touch` tells the app of either. */
  async tap(touch) {
    touch(true)
    await this.clock.run(TOUCH_MS)
    touch(false)
  }

  /** Any error of the app is one here. */
  check() {
    const { errors } = this.system
    if (errors.length > 0) throw new Error(errors.slice(0, 3).join('\n'))
  }
}
