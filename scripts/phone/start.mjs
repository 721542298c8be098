// node scripts/phone/start.mjs FOLDER: fails unless the phone's engine can read the Android bundle that
// was exported there, and the first screens draw without an error.
import { spawnSync } from 'node:child_process'
import path from 'node:path'
import { bundleIn, timeToSee } from './phone.mjs'
import { starts } from './starts.mjs'

const folder = process.argv[2]
const bundle = bundleIn(folder)

const system = process.platform === 'darwin' ? 'osx-bin' : 'linux64-bin'
const compiler = path.resolve('node_modules/hermes-compiler/hermesc', system, 'hermesc')
const target = ['-emit-binary', '-O0', '-w', '-out', path.join(folder, 'index.hbc')]
const compiled = spawnSync(compiler, [...target, bundle], { stdio: 'inherit' })
if (compiled.status !== 0) process.exit(1)

for (const name of ['onNewPhone', 'signedIn', 'signedInAgain']) {
  try {
    console.log(`${name}: drawn after ${await timeToSee(bundle, starts[name])} ms`)
  } catch (error) {
    console.error(`${name}: ${error.message}`)
    process.exit(1)
  }
}
process.exit(0)
