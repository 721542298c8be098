import { execFileSync } from 'node:child_process'
import path from 'node:path'
import { exportTo } from '../../phone/export.mjs'
import { environment, root, run } from '../../setup.mjs'
import { median } from '../bench.mjs'

const folders = {
  app: path.join(root, 'dist/android'),
  empty: path.join(root, 'dist/empty-android'),
}

function build(folder, cwd) {
  const { args, env } = exportTo(folder)
  run('npx', args, { cwd, stdio: 'ignore', env: { ...environment, ...env } })
}

/** A phone has no compiler that works while the app runs, and reads the code in its compiled form. */
const AS_ON_PHONE = ['--jitless', '--no-lazy', '--no-flush-bytecode']

function measure(script, start, options = []) {
  const folder = start === 'empty' ? folders.empty : folders.app
  const args = [...options, path.join(root, 'scripts/phone', script), folder, start]
  const stdio = ['ignore', 'pipe', 'ignore']
  return Number(execFileSync(process.execPath, args, { encoding: 'utf8', stdio }))
}

/** What the start on a phone costs the processor, beside that of an empty app. */
export default function phoneStart({ repeat }) {
  build(folders.app, root)
  build(folders.empty, path.join(root, 'scripts/bench/emptyApp'))
  const times = { empty: [], onNewPhone: [], signedIn: [], signedInAgain: [] }
  // In turns, so that a busy moment of this machine meets all of them.
  for (let index = 0; index < 3 * repeat; index++) {
    for (const [start, measured] of Object.entries(times)) {
      measured.push(measure('time.mjs', start, AS_ON_PHONE))
    }
  }
  const emptyMs = median(times.empty)
  const compared = (start) => ({
    timesEmpty: Number((median(times[start]) / emptyMs).toFixed(2)),
    functionCalls: measure('calls.mjs', start),
  })
  return {
    phoneStart: {
      empty: { ms: emptyMs, functionCalls: measure('calls.mjs', 'empty') },
      onNewPhone: compared('onNewPhone'),
      signedIn: compared('signedIn'),
      signedInAgain: compared('signedInAgain'),
    },
  }
}
