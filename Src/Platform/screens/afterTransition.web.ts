import type { Transitions } from './afterTransition.types'

/** A browser shows no transitions. `work` still waits until the new screen has been painted. */
export const afterTransition: Transitions['afterTransition'] = (work) => {
  let timer: ReturnType<typeof setTimeout> | undefined
  const frame = requestAnimationFrame(() => {
    timer = setTimeout(work, 0)
  })
  return () => {
    cancelAnimationFrame(frame)
    clearTimeout(timer)
  }
}

export const setTransitioning: Transitions['setTransitioning'] = () => {}
