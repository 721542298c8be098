// Runs the Android bundle as a phone does: its JavaScript alone, without anything of a browser or of
// Node, with stand-ins for the system's side.
import { readFileSync } from 'node:fs'
import vm from 'node:vm'

const read = (file) => readFileSync(new URL(file, import.meta.url), 'utf8')
const { version } = JSON.parse(read('../../node_modules/react-native-nitro-modules/package.json'))

/** `stored`: the texts in the phone's stores; `answer` gives the server's reply to an address. */
export function startOnPhone(bundle, { stored = {}, answer = () => null } = {}) {
  const host = {
    nitroVersion: version,
    stored,
    answer: (address) => JSON.stringify(answer(address) ?? null),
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
  vm.runInContext(readFileSync(bundle, 'utf8'), phone, { filename: 'index.js' })
  const start =
    "RN$AppRegistry.runApplication('main', { rootTag: 1, initialProps: {}, fabric: true }, 0)"
  vm.runInContext(start, phone)
  return () => JSON.parse(phone.phoneState())
}
