// Makes the first screen of the browser build appear sooner. By default, a start also loads code
// that the first screens import but do not need, and code that later screens share. This plugin
// moves both to a second file, which loads afterwards.
const { createHash } = require('node:crypto')

/**
 * These files and all that they import statically. Skips `isLater` files, and what only those
 * import.
 */
function findFirstModules(graph, files, isLater) {
  const firstModules = new Set()
  const queue = [...files]
  for (const file of queue) {
    const module = graph.dependencies.get(file)
    if (!module || firstModules.has(file) || isLater(file)) continue
    firstModules.add(file)
    for (const { absolutePath, data } of module.dependencies.values())
      if (absolutePath && !data.data.asyncType) queue.push(absolutePath)
  }
  return firstModules
}

/**
 * Splits a bundle into modules. Each starts a new line and ends with its id and its imports' ids.
 */
const splitModules = (source) => source.split(/\n(?=__d\(|__r\()/)
const moduleIdIn = (module) => Number([...module.matchAll(/\},(\d+),[[{]/g)].at(-1)?.[1])

/**
 * Code that loads the second file when the browser is idle, or when the app calls `loadSecondFile`.
 * If a module of that file is needed earlier, the bundler's runtime calls the registered function,
 * which loads the file synchronously.
 */
const createLoader = (url, moduleIds) => `{
const add=what=>document.head.append(Object.assign(document.createElement("script"),what));
__registerSegment(1,()=>{const request=new XMLHttpRequest();request.open("GET","${url}",false);request.send();
if(request.status===200)add({text:request.responseText})},${JSON.stringify(moduleIds)});
let coming;
globalThis.loadSecondFile=()=>coming??=new Promise((onload,fail)=>add({src:"${url}",onload,
onerror:()=>{coming=undefined;fail(Error("The rest of the app did not come."))}}));
addEventListener("load",()=>(globalThis.requestIdleCallback??setTimeout)(()=>loadSecondFile().catch(()=>{})))}`

/** Gives a file new content and a name with the content's hash: browsers cache files forever. */
function withContent(file, lines) {
  const source = lines.join('\n')
  const hash = createHash('md5').update(source).digest('hex')
  return { ...file, source, filename: file.filename.replace(/-\w+\.js$/, `-${hash}.js`) }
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
    const modules = splitModules(first.source)
    const isRunAtStart = (file) => modules.some((line) => line.startsWith(`__r(${idOf(file)})`))
    const firstModules = findFirstModules(
      graph,
      [...graph.dependencies.keys()].filter(isRunAtStart),
      isLater,
    )
    const firstModuleIds = new Set([...firstModules].map((file) => idOf(file)))
    const isFirst = (module) => module.startsWith('__r(') || firstModuleIds.has(moduleIdIn(module))

    const laterModules = [
      ...splitModules(shared.source),
      ...modules.filter((module) => !isFirst(module)),
    ]
    const secondFile = withContent(shared, laterModules)
    secondFile.metadata = { ...shared.metadata, isAsync: true }
    const loader = createLoader(`/${secondFile.filename}`, laterModules.map(moduleIdIn))
    const firstFile = withContent(first, [loader, ...modules.filter(isFirst)])
    const requires = first.metadata.requires.filter((name) => name !== shared.filename)
    firstFile.metadata = { ...first.metadata, requires }
    const others = result.artifacts.filter((file) => file !== first && file !== shared)
    return { ...result, artifacts: [...others, secondFile, firstFile] }
  }

module.exports = { splitFirstFile }
