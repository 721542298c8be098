import type { Transitions } from './afterTransition.types'

/** Screens do not slide here. The work still waits until the new one has been drawn. */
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

export const screenMoves: Transitions['screenMoves'] = () => {}
