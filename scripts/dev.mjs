// npm run dev: serves the app with fast refresh, at the same address as the local back end.
import { freePort } from './ports.mjs'
import { run } from './run.mjs'
import { ensureSettings, installPackages, loadTypeScript } from './setup.mjs'

await installPackages()
await ensureSettings()

const port = await freePort(process.env.PORT)
// May return `port` again, as nothing listens there yet.
const freeBundlerPort = await freePort(process.env.BUNDLER_PORT || 8081)
const bundlerPort = freeBundlerPort === port ? await freePort(port + 1) : freeBundlerPort
const { startServer } = await loadTypeScript('backend/server.ts')
const { address } = await startServer({ port, app: `http://localhost:${bundlerPort}` })
console.log(`Tarnivel runs at ${address}`)
await run('expo', ['start', '--web', '--port', String(bundlerPort)], {
  isOnTerminal: true,
  // With CI set, the bundler would not watch for changed files.
  env: { CI: '', BROWSER: 'none' },
})
process.exit(0)
