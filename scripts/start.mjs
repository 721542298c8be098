// npm start: installs what is missing, builds, and serves the app with its local back end.
import { isFree } from './ports.mjs'
import { buildWebApp, installPackages, load } from './setup.mjs'
import { portHint } from './system.mjs'

const port = Number(process.env.PORT || 4000)

async function stopUnlessFree() {
  if (await isFree(port)) return
  console.error(`Port ${port} is taken. Choose another: ${portHint(port + 1, 'npm start')}`)
  process.exit(1)
}

await stopUnlessFree()
await installPackages()
await buildWebApp()
await stopUnlessFree()
const { startServer } = await load('backend/server.ts')
const { address } = await startServer({ port, app: 'dist/web' })
console.log(`Tarnivel runs at ${address}`)
console.log('Sign in as nabila.k@tarnivel.test with "tarnivel1".')
