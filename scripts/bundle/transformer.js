// Compiles exports to plain values. The default is getters, which allow a value to change later,
// but cost a sixth of the work of a start. Getters stay in files with exports that can change, and
// in files with re-exports, so that a re-exported module is only loaded when used.
const { unstable_transformerPath } = require('expo/metro-config')
const worker = require(unstable_transformerPath)

const LIVE_EXPORTS = /^export (let\s|const \w+.* = require\(|[^'"`;=()]*\sfrom\s)/m

function transform(config, root, file, data, options) {
  const liveBindings = String(LIVE_EXPORTS.test(data))
  const customTransformOptions = { ...options.customTransformOptions, liveBindings }
  return worker.transform(config, root, file, data, { ...options, customTransformOptions })
}

module.exports = { ...worker, transform }
