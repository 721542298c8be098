import type { Transitions } from './afterTransition.types'

// Wait this long before checking for a transition: Android reports its start only after the new
// screen's first effects have run.
const START_MS = 80
// After this time a transition counts as ended: a removed screen does not report the end.
const LONGEST_MS = 800

const waiting = new Set<() => void>()
let moving = false
let giveUp: ReturnType<typeof setTimeout> | undefined

export const screenMoves: Transitions['screenMoves'] = (on) => {
  clearTimeout(giveUp)
  moving = on
  if (on) {
    giveUp = setTimeout(() => screenMoves(false), LONGEST_MS)
    return
  }
  for (const work of [...waiting]) work()
}

export const afterTransition: Transitions['afterTransition'] = (work) => {
  const run = () => {
    waiting.delete(run)
    work()
  }
  const timer = setTimeout(() => {
    if (moving) waiting.add(run)
    else run()
  }, START_MS)
  return () => {
    clearTimeout(timer)
    waiting.delete(run)
  }
}
