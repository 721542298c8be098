const { createHash } = require('node:crypto')

/** On a phone a packaged file is a number. */
module.exports = {
  process: (_source, file) => ({
    code: `module.exports = ${createHash('md5').update(file).digest().readUInt32LE()}`,
  }),
  getCacheKey: (_source, file) => `asset 1 ${file}`,
}
