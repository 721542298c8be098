// npm run check: formats, lints and checks types.
import { run } from './run.mjs'
import { installPackages } from './setup.mjs'

await installPackages()
await run('biome', ['check', '--write', '.'])
await run('tsc', ['--noEmit'])
