import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'

const sources = path.join(__dirname, '../Src')

/** Per folder: the other folders that it imports from, each with one file that does so. */
function importsOfFolders(house: string): Map<string, Map<string, string>> {
  const root = path.join(sources, house)
  const folders = readdirSync(root, { withFileTypes: true }).filter((entry) => entry.isDirectory())
  return new Map(
    folders.map(({ name }) => {
      const others = new Map<string, string>()
      for (const file of readdirSync(path.join(root, name), { recursive: true }).map(String)) {
        if (!/\.tsx?$/.test(file) || file.includes('.test.')) continue
        const text = readFileSync(path.join(root, name, file), 'utf8')
        for (const [, other = ''] of text.matchAll(new RegExp(`'@/${house}/(\\w+)/`, 'g'))) {
          if (other !== name) others.set(other, `${name}/${file}`)
        }
      }
      return [name, others]
    }),
  )
}

test.each(['Services', 'Presentation', 'Presentation/Components', 'Presentation/Screens/MainApp'])(
  'the folders of %s have no circular imports',
  (house) => {
    const all = importsOfFolders(house)
    const circles: string[] = []
    const visit = (name: string, way: string[]) => {
      if (way.includes(name)) {
        const circle = [...way.slice(way.indexOf(name)), name]
        circles.push(circle.map((step, at) => all.get(step)?.get(circle[at + 1] ?? '')).join(' > '))
        return
      }
      if (done.has(name)) return
      for (const other of all.get(name)?.keys() ?? []) visit(other, [...way, name])
      done.add(name)
    }
    const done = new Set<string>()
    for (const name of all.keys()) visit(name, [])
    expect(all.size).toBeGreaterThan(5)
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
