import { loadLaterCode } from '@/Platform/frame/loadLaterCode'

/** How long other start-up work waits at most for the first screen to show its content. */
const MAX_WAIT_MS = 5000
/** Time to paint the content, which is not painted yet when `markFirstContentShown` is called. */
const PAINT_MS = 50

let pendingTasks: (() => void)[] | undefined = []

const RETRY_DELAY_MS = 5000

/** Loads the rest of the code, with retries if that fails, then runs the waiting tasks. */
async function runPendingTasks() {
  while (
    !(await loadLaterCode().then(
      () => true,
      () => false,
    ))
  ) {
    await new Promise((resolve) => setTimeout(resolve, RETRY_DELAY_MS))
  }
  const tasks = pendingTasks
  pendingTasks = undefined
  for (const task of tasks ?? []) task()
}

let timer: ReturnType<typeof setTimeout> | undefined

export function markFirstContentShown(): void {
  if (!pendingTasks) return
  clearTimeout(timer)
  timer = setTimeout(runPendingTasks, PAINT_MS)
}

/**
 * Runs `task` once the first content has been shown, or after `MAX_WAIT_MS`. In a browser it
 * also waits for the rest of the main bundle. Returns a cancel function.
 */
export function afterFirstContent(task: () => void): () => void {
  if (!pendingTasks) {
    task()
    return () => {}
  }
  timer ??= setTimeout(runPendingTasks, MAX_WAIT_MS)
  pendingTasks.push(task)
  return () => {
    pendingTasks = pendingTasks?.filter((other) => other !== task)
  }
}
