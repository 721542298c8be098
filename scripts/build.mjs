// npm run build: builds the app for the browser into dist/web, unless the last build is up to date.
import { buildWebApp, installPackages } from './setup.mjs'

await installPackages()
await buildWebApp()
