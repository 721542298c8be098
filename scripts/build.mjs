// npm run build: the app for the browser, in dist/web, unless the last build is still good.
import { buildWebApp, installPackages } from './setup.mjs'

await installPackages()
await buildWebApp()
