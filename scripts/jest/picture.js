const path = require('node:path')

/** Importing a packaged picture gives an object with its `uri`, as in the browser build. */
module.exports = {
  process(_source, file) {
    const uri = `/${path.relative(path.join(__dirname, '../..'), file).replaceAll(path.sep, '/')}`
    return { code: `module.exports = ${JSON.stringify({ uri })}` }
  },
  getCacheKey: (_source, file) => `picture 1 ${file}`,
}
