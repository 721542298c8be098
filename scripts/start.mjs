// npm start: installs what is missing, builds, and serves the app with its local back end.
import { requirePort } from './ports.mjs'
import { buildWebApp, installPackages, loadTypeScript } from './setup.mjs'

// Checked early, as the first start takes minutes, and again below, as the port may be taken by
// then.
await requirePort('npm start')
await installPackages()
await buildWebApp()
const port = await requirePort('npm start')
const { startServer } = await loadTypeScript('backend/server.ts')
const { address } = await startServer({ port, app: 'dist/web' })
console.log(`Tarnivel runs at ${address}`)
console.log('Sign in as nabila.k@tarnivel.test with "tarnivel1".')
