// Makes the first screen of the browser build appear sooner. By default, a start also loads code
// that the first screens import but do not need, and code that later screens share. This plugin
// moves both to a second file, which loads afterwards.
const { createHash } = require('node:crypto')

/**
 * These files and all that they import statically. Skips `isLater` files, and what only those
 * import.
 */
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

/**
 * Splits a bundle into modules. Each starts a new line and ends with its id and its imports' ids.
 */
const modulesIn = (source) => source.split(/\n(?=__d\(|__r\()/)
const numberOf = (module) => Number([...module.matchAll(/\},(\d+),[[{]/g)].at(-1)?.[1])

/**
 * Code that loads the second file when the browser is idle, or when the app calls `loadSecondFile`.
 * If a module of that file is needed earlier, the bundler's runtime calls the registered function,
 * which loads the file synchronously.
 */
const loadingOf = (address, numbers) => `{
const add=what=>document.head.append(Object.assign(document.createElement("script"),what));
__registerSegment(1,()=>{const request=new XMLHttpRequest();request.open("GET","${address}",false);request.send();
if(request.status===200)add({text:request.responseText})},${JSON.stringify(numbers)});
let coming;
globalThis.loadSecondFile=()=>coming??=new Promise((onload,fail)=>add({src:"${address}",onload,
onerror:()=>{coming=undefined;fail(Error("The rest of the app did not come."))}}));
addEventListener("load",()=>(globalThis.requestIdleCallback??setTimeout)(()=>loadSecondFile().catch(()=>{})))}`

/** Gives a file new content and a name with the content's hash: browsers cache files forever. */
function holding(file, lines) {
  const source = lines.join('\n')
  const mark = createHash('md5').update(source).digest('hex')
  return { ...file, source, filename: file.filename.replace(/-\w+\.js$/, `-${mark}.js`) }
}

/**
 * Wraps the bundler's `serialize`. `idOf` returns the id of a module. Files for which `isLater` is
 * true go into the second file, even if the first one imports them.
 */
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
