// In a release for phones each module is made known when something first asks for it, not all of them
// at the start. The bundler's own runtime allows for it: it asks a function for modules that it does
// not know. This writes that function around them.

/** Code that belongs to no module. */
const script = (path, code) => ({
  path,
  dependencies: new Map(),
  inverseDependencies: new Set(),
  getSource: () => Buffer.from(''),
  output: [{ type: 'js/script/virtual', data: { code, lineCount: 1, map: [] } }],
})

/**
 * `idOf` gives the number of a module, in whose order they are written. Everything is added at the end
 * of lines, so that source maps hold. The texts after a module have no brackets of a call: the bundler
 * takes the last one for its own.
 */
const defineModulesLate =
  (idOf) =>
  ({ graph, premodules }) => {
    const { dev, platform } = graph.transformOptions
    if (dev || platform === 'web') return premodules
    const modules = [...graph.dependencies.values()].sort((a, b) => idOf(a.path) - idOf(b.path))
    modules.forEach((module, at) => {
      const next = modules[at + 1]
      const end = next ? `return;case ${idOf(next.path)}:` : '}}'
      module.output = module.output.map((output) =>
        output.type.startsWith('js/')
          ? { ...output, data: { ...output.data, code: output.data.code + end } }
          : output,
      )
    })
    const start = `__registerSegment(0,__defineModule);function __defineModule(id){switch(id){case ${idOf(modules[0].path)}:`
    return [...premodules, script('define-modules-late', start)]
  }

module.exports = { defineModulesLate }
