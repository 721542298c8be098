// npm run bench: measures how fast the app is in Chromium, compared with an empty React Native app,
// and how much work it does on a phone. Builds both apps first. `--repeat N`: how often the
// repeated measurements run, 5 times by default. With names of files in bench/benchmarks, runs only
// these: `npm run bench -- feed chat`. `data`, the network traffic, takes over ten minutes and only
// runs if it is named.
import { mkdirSync, readdirSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { root, run } from './run.mjs'
import { buildWebApp, ensureChromium, installPackages } from './setup.mjs'

await installPackages()
const executablePath = await ensureChromium()
if (!executablePath) process.exit(1)
await buildWebApp()
await run('expo', ['export', '--platform', 'web', '--output-dir', path.join(root, 'dist/empty')], {
  cwd: path.join(root, 'scripts/bench/emptyApp'),
  onOutput: () => {},
})
const { chromium } = await import('@playwright/test')
const { Bench, serve } = await import('./bench/bench.mjs')

const args = process.argv.slice(2)
const repeatIndex = args.indexOf('--repeat')
const repeat = repeatIndex < 0 ? 5 : Number(args.splice(repeatIndex, 2)[1])
const folder = path.join(root, 'scripts/bench/benchmarks')
const benchmarkNames = readdirSync(folder).map((file) => path.basename(file, '.mjs'))
const isWanted = (name) => (args.length ? args.includes(name) : name !== 'data')

const browser = await chromium.launch({
  executablePath,
  args: [
    '--use-fake-device-for-media-stream=device-count=2',
    '--use-fake-ui-for-media-stream',
    '--autoplay-policy=no-user-gesture-required',
  ],
})
const app = await serve('dist/web')
const empty = await serve('dist/empty')
const results = {}
for (const name of benchmarkNames.filter(isWanted)) {
  const startedAt = Date.now()
  const bench = new Bench(browser, { app, empty, repeat })
  await bench.control('reset')
  const { default: runBenchmark } = await import(`./bench/benchmarks/${name}.mjs`)
  Object.assign(results, await runBenchmark(bench))
  console.log(`✓ ${name} (${Math.round((Date.now() - startedAt) / 1000)} s)`)
}
await browser.close()

console.log(JSON.stringify(results, null, 2))
mkdirSync(path.join(root, 'bench-results'), { recursive: true })
writeFileSync(path.join(root, 'bench-results/latest.json'), JSON.stringify(results, null, 2))
process.exit(0)
