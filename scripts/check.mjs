// npm run check: formats, lints and checks types. A second type check allows only APIs that exist
// on a phone.
import { run, start } from './run.mjs'
import { installPackages } from './setup.mjs'

await installPackages()
await run('biome', ['check', '--write', '--error-on-warnings', '.'])
const statuses = await Promise.all([
  start('tsc', ['--noEmit']),
  start('tsc', ['-p', 'scripts/phone/types']),
])
process.exit(statuses.every((status) => status === 0) ? 0 : 1)
