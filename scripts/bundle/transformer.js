// What a module exports stays as it is once the module has run, here and in the packages: it is written
// as a plain value. Reading it through functions, in case it changes, was a sixth of the work of a start.
// Those functions stay where an export can change, and where a file passes on what others hold, so that
// nobody loads what is not asked for.
const { unstable_transformerPath } = require('expo/metro-config')
const worker = require(unstable_transformerPath)

const READ_LATE = /^export (let\s|const \w+.* = require\(|[^'"`;=()]*\sfrom\s)/m

function transform(config, root, file, data, options) {
  const liveBindings = String(READ_LATE.test(data))
  const customTransformOptions = { ...options.customTransformOptions, liveBindings }
  return worker.transform(config, root, file, data, { ...options, customTransformOptions })
}

module.exports = { ...worker, transform }
