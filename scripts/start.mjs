// npm start: installs what is missing, builds, and serves the app with its local back end.
import { buildWebApp, installPackages, run } from './setup.mjs'

const port = process.env.PORT || '4000'

installPackages()
buildWebApp()
console.log('Tarnivel runs at this address. Sign in as nabila.k@tarnivel.test with "tarnivel1".')
run('npx', ['tsx', 'backend/main.ts', '--port', port, '--app', 'dist/web'])
