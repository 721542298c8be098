// node --jitless scripts/phone/time.mjs FOLDER START: what this start costs the processor, in ms.
import { bundleIn, timeToSee } from './phone.mjs'
import { starts } from './starts.mjs'

const [folder, start] = process.argv.slice(2)
console.log(await timeToSee(bundleIn(folder), starts[start]))
process.exit(0)
