const path = require('node:path')

/** Tests see packaged pictures the way the browser build does: as a record with an address. */
module.exports = {
  process(_source, file) {
    const uri = `/${path.relative(path.join(__dirname, '../..'), file).replaceAll(path.sep, '/')}`
    return { code: `module.exports = ${JSON.stringify({ uri })}` }
  },
  getCacheKey: (_source, file) => `picture 1 ${file}`,
}
