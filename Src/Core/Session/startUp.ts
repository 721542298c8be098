import { laterCode } from '@/Platform/frame/laterCode'

/** How long other start-up work waits at most for the first screen to show its content. */
const LONGEST_WAIT_MS = 5000
/** Time to paint the content, which is not painted yet when `firstContentShown` is called. */
const DRAWING_MS = 50

let waiting: (() => void)[] | undefined = []

const AGAIN_MS = 5000

async function release() {
  while (
    !(await laterCode().then(
      () => true,
      () => false,
    ))
  ) {
    await new Promise((resolve) => setTimeout(resolve, AGAIN_MS))
  }
  const work = waiting
  waiting = undefined
  for (const run of work ?? []) run()
}

let timer: ReturnType<typeof setTimeout> | undefined

export function firstContentShown(): void {
  if (!waiting) return
  clearTimeout(timer)
  timer = setTimeout(release, DRAWING_MS)
}

/**
 * Runs `work` once the first content has been shown, or after `LONGEST_WAIT_MS`. In a browser it
 * also waits for the rest of the main bundle. Returns a cancel function.
 */
export function afterFirstContent(work: () => void): () => void {
  if (!waiting) {
    work()
    return () => {}
  }
  timer ??= setTimeout(release, LONGEST_WAIT_MS)
  waiting.push(work)
  return () => {
    waiting = waiting?.filter((other) => other !== work)
  }
}
