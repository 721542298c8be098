// npm run check: formats, lints and checks types. A second type check allows only APIs that exist
// on a phone.
import { run, tryRun } from './run.mjs'
import { installPackages } from './setup.mjs'

await installPackages()
await run('biome', ['check', '--write', '--error-on-warnings', '.'])
const statuses = await Promise.all([
  tryRun('tsc', ['--noEmit']),
  tryRun('tsc', ['-p', 'scripts/phone/types']),
])
process.exit(statuses.every((status) => status === 0) ? 0 : 1)
