// node scripts/phone/calls.mjs FOLDER START: how many functions of the app this start runs. It is the
// same number each time, however busy the machine is.
import { Session } from 'node:inspector'
import { bundleIn, timeToSee } from './phone.mjs'
import { starts } from './starts.mjs'

const [folder, start] = process.argv.slice(2)
const session = new Session()
session.connect()
session.post('Profiler.enable')
session.post('Profiler.startPreciseCoverage', { callCount: true, detailed: false })
const onSeen = () =>
  session.post('Profiler.takePreciseCoverage', (error, { result } = {}) => {
    if (error) throw error
    const app = result.find(({ url }) => url === 'index.js')
    console.log(app.functions.reduce((sum, { ranges }) => sum + ranges[0].count, 0))
    process.exit(0)
  })
await timeToSee(bundleIn(folder), { ...starts[start], onSeen })
