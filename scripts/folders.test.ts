import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'

const sources = path.join(__dirname, '../Src')

/** Per folder: the other folders that it imports from, each with one file that does so. */
function importsOfFolders(area: string): Map<string, Map<string, string>> {
  const root = path.join(sources, area)
  const folders = readdirSync(root, { withFileTypes: true }).filter((entry) => entry.isDirectory())
  return new Map(
    folders.map(({ name }) => {
      const importedFolders = new Map<string, string>()
      for (const file of readdirSync(path.join(root, name), { recursive: true }).map(String)) {
        if (!/\.tsx?$/.test(file) || file.includes('.test.')) continue
        const text = readFileSync(path.join(root, name, file), 'utf8')
        for (const [, folder = ''] of text.matchAll(new RegExp(`'@/${area}/(\\w+)/`, 'g'))) {
          if (folder !== name) importedFolders.set(folder, `${name}/${file}`)
        }
      }
      return [name, importedFolders]
    }),
  )
}

test.each(['Services', 'Presentation', 'Presentation/Components', 'Presentation/Screens/MainApp'])(
  'the folders of %s have no circular imports',
  (area) => {
    const importsByFolder = importsOfFolders(area)
    const circles: string[] = []
    const visit = (name: string, trail: string[]) => {
      if (trail.includes(name)) {
        const circle = [...trail.slice(trail.indexOf(name)), name]
        circles.push(
          circle.map((step, i) => importsByFolder.get(step)?.get(circle[i + 1] ?? '')).join(' > '),
        )
        return
      }
      if (done.has(name)) return
      for (const folder of importsByFolder.get(name)?.keys() ?? []) visit(folder, [...trail, name])
      done.add(name)
    }
    const done = new Set<string>()
    for (const name of importsByFolder.keys()) visit(name, [])
    expect(importsByFolder.size).toBeGreaterThan(5)
    expect(circles).toEqual([])
  },
)

test('no X.ts hides the X.web.tsx of the browser build', () => {
  const files = readdirSync(sources, { recursive: true }).map(String)
  // The bundler would ignore X.web.tsx beside X.ts: it tries all names in "ts" before any in "tsx".
  const hidden = files.filter(
    (file) => file.endsWith('.web.tsx') && files.includes(file.replace('.web.tsx', '.ts')),
  )
  expect(hidden).toEqual([])
})
