import type { Transitions } from './afterTransition.types'

// A screen's first effects run before the system reports that it moves.
const START_MS = 80
// A movement whose end is never reported, for example of a screen that is gone.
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
