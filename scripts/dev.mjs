// npm run dev: the app with fast refresh, behind the same address as the local back end.
import { spawn } from 'node:child_process'
import { ensureSettings, environment, installPackages, root } from './setup.mjs'

const port = process.env.PORT || '4000'
const bundlerPort = process.env.BUNDLER_PORT || '8081'

installPackages()
ensureSettings()

const start = (command, args, env = {}) => {
  const child = spawn(command, args, {
    cwd: root,
    stdio: 'inherit',
    env: { ...environment, ...env },
  })
  child.on('exit', (status) => process.exit(status ?? 0))
  process.on('exit', () => child.kill())
}
// With CI set, the bundler would not see changed files.
start('npx', ['expo', 'start', '--web', '--port', bundlerPort], { CI: '', BROWSER: 'none' })
start('npx', ['tsx', 'backend/main.ts', '--port', port, '--app', `http://localhost:${bundlerPort}`])
