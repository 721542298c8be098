// Bundles the map pages into a module of the app: their code and styles, the map library and its
// images. They run in a web view or an iframe, which gets the whole page as one text.
const { buildSync } = require('esbuild')
const { existsSync, readFileSync, writeFileSync } = require('node:fs')
const path = require('node:path')

const folder = path.join(__dirname, '..', 'Src', 'Presentation', 'Location', 'pages')

function writeMapPages() {
  const { outputFiles } = buildSync({
    entryPoints: ['index.ts', 'pages.css'].map((name) => path.join(folder, name)),
    outdir: folder,
    bundle: true,
    write: false,
    minify: true,
    format: 'iife',
    // The version of the web view on old phones that were never updated.
    target: 'chrome51',
    loader: { '.png': 'dataurl' },
    legalComments: 'none',
  })
  const outputText = (ending) => outputFiles.find((file) => file.path.endsWith(ending)).text
  const module = [
    `export const script = ${JSON.stringify(outputText('.js'))}`,
    `export const style = ${JSON.stringify(outputText('.css'))}`,
    '',
  ].join('\n')
  const file = path.join(folder, 'pageCode.js')
  // An unchanged file must keep its date, or every build would look outdated.
  if (existsSync(file) && readFileSync(file, 'utf8') === module) return
  writeFileSync(file, module)
}

module.exports = { writeMapPages }
if (require.main === module) writeMapPages()
