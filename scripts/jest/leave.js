// Node takes everything apart before it ends, for which Jest does not wait long enough. By then there is
// nothing left to do.
const { runInThisContext } = require('node:vm')

/** The one that Jest gives to tests is a copy. */
const worker = runInThisContext('process')
worker.leavesAtOnce ??= worker.once('beforeExit', () => worker.exit())
