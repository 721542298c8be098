// In a browser the first screen waits until the first file has been read to its end. The bundler puts
// everything there that a start could ask for, and beside it what later areas share: most of that no
// start needs. This moves it into a second file, which comes while the first screen is drawn.
const { createHash } = require('node:crypto')

/** What these files need at once, without those that are `later` and what only they need. */
function neededFirst(graph, files, isLater) {
  const found = new Set()
  const open = [...files]
  for (const file of open) {
    const module = graph.dependencies.get(file)
    if (!module || found.has(file) || isLater(file)) continue
    found.add(file)
    for (const { absolutePath, data } of module.dependencies.values())
      if (absolutePath && !data.data.asyncType) open.push(absolutePath)
  }
  return found
}

/** Each module begins a line, and ends with its number and the numbers of those that it needs. */
const modulesIn = (source) => source.split(/\n(?=__d\(|__r\()/)
const numberOf = (module) => Number([...module.matchAll(/\},(\d+),[[{]/g)].at(-1)?.[1])

/**
 * The second file comes when the browser has nothing else to do, or the app asks for it. The bundler's
 * runtime asks a function for modules that it knows to be elsewhere: who needs one sooner waits for it,
 * as they would have waited for the first file.
 */
const loadingOf = (address, numbers) => `{
const add=what=>document.head.append(Object.assign(document.createElement("script"),what));
__registerSegment(1,()=>{const request=new XMLHttpRequest();request.open("GET","${address}",false);request.send();
if(request.status===200)add({text:request.responseText})},${JSON.stringify(numbers)});
let coming;
globalThis.loadSecondFile=()=>coming??=new Promise((onload,fail)=>add({src:"${address}",onload,
onerror:()=>{coming=undefined;fail(Error("The rest of the app did not come."))}}));
addEventListener("load",()=>(globalThis.requestIdleCallback??setTimeout)(()=>loadSecondFile().catch(()=>{})))}`

/** Browsers keep a file for good, so its name changes with what it holds. */
function holding(file, lines) {
  const source = lines.join('\n')
  const mark = createHash('md5').update(source).digest('hex')
  return { ...file, source, filename: file.filename.replace(/-\w+\.js$/, `-${mark}.js`) }
}

/** Wraps the bundler's `serialize`. `idOf` gives the number of a module. */
const splitFirstFile = ({ serialize, idOf, isLater }) =>
  async function serializeInTwo(entry, premodules, graph, options) {
    const result = await serialize(entry, premodules, graph, options)
    const { dev, platform } = graph.transformOptions
    if (dev || platform !== 'web' || !result.artifacts) return result

    const shared = result.artifacts.find(({ filename }) => filename.includes('/__common-'))
    const first =
      shared &&
      result.artifacts.find(({ metadata }) => metadata.requires?.includes(shared.filename))
    if (!first) {
      console.warn('The first file stays in one piece: the bundler names its files in a new way.')
      return result
    }
    const modules = modulesIn(first.source)
    const isRun = (file) => modules.some((line) => line.startsWith(`__r(${idOf(file)})`))
    const needed = neededFirst(graph, [...graph.dependencies.keys()].filter(isRun), isLater)
    const numbers = new Set([...needed].map((file) => idOf(file)))
    const isFirst = (module) => module.startsWith('__r(') || numbers.has(numberOf(module))

    const laterModules = [...modulesIn(shared.source), ...modules.filter((one) => !isFirst(one))]
    const later = holding(shared, laterModules)
    later.metadata = { ...shared.metadata, isAsync: true }
    const loading = loadingOf(`/${later.filename}`, laterModules.map(numberOf))
    const start = holding(first, [loading, ...modules.filter(isFirst)])
    const requires = first.metadata.requires.filter((name) => name !== shared.filename)
    start.metadata = { ...first.metadata, requires }
    const others = result.artifacts.filter((file) => file !== first && file !== shared)
    return { ...result, artifacts: [...others, later, start] }
  }

module.exports = { splitFirstFile }
