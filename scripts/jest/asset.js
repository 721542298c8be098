const { createHash } = require('node:crypto')

/** Importing a packaged file gives a number, as on a phone. */
module.exports = {
  process: (_source, file) => ({
    code: `module.exports = ${createHash('md5').update(file).digest().readUInt32LE()}`,
  }),
  getCacheKey: (_source, file) => `asset 1 ${file}`,
}
