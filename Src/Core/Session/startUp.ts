import { laterCode } from '@/Platform/frame/laterCode'

/**
 * The first thing a person waits for is content. Other start-up work stands back until the first
 * screen says that it shows something, or until it has had a fair chance to.
 */
const LONGEST_WAIT_MS = 5000
/** The content is on its way to the screen when it says so. */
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

/** Runs the work after the first content, at once when that is there already; cancellable. */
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
