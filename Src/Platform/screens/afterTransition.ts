import type { Transitions } from './afterTransition.types'

// Wait this long before checking for a transition: Android reports its start only after the new
// screen's first effects have run.
const START_DELAY_MS = 80
// After this time a transition counts as ended: a removed screen does not report the end.
const MAX_TRANSITION_MS = 800

const pendingRuns = new Set<() => void>()
let isTransitioning = false
let endTimer: ReturnType<typeof setTimeout> | undefined

export const setTransitioning: Transitions['setTransitioning'] = (on) => {
  clearTimeout(endTimer)
  isTransitioning = on
  if (on) {
    endTimer = setTimeout(() => setTransitioning(false), MAX_TRANSITION_MS)
    return
  }
  for (const run of [...pendingRuns]) run()
}

export const afterTransition: Transitions['afterTransition'] = (work) => {
  const run = () => {
    pendingRuns.delete(run)
    work()
  }
  const timer = setTimeout(() => {
    if (isTransitioning) pendingRuns.add(run)
    else run()
  }, START_DELAY_MS)
  return () => {
    clearTimeout(timer)
    pendingRuns.delete(run)
  }
}
