import { isRefusal } from './uploadProblem'
import type { UploadRun } from './uploadTask.types'

const SENT_AT = 'sentAt'
/** A server that answers late may still be at work. */
const LATE_MS = 3000

interface SendOnce<T> {
  send(): Promise<T>
  /** What `send` has created since then, if it has. */
  find(sentAt: number): Promise<T | undefined>
}

/**
 * For the call of a task that creates something. An answer can get lost after the work was done, so
 * before anything goes out a second time, the task looks for what the first one has created.
 */
export async function sendOnce<T>(run: UploadRun, { send, find }: SendOnce<T>): Promise<T> {
  const earlier = run.recall<number>(SENT_AT)
  const created = earlier === undefined ? undefined : await find(earlier)
  if (created) return created
  const sentAt = Date.now()
  run.remember(SENT_AT, sentAt)
  try {
    return await send()
  } catch (failure) {
    if (isRefusal(failure)) {
      run.remember(SENT_AT, undefined)
      throw failure
    }
    await new Promise((resolve) => setTimeout(resolve, LATE_MS))
    const done = await find(sentAt).catch(() => undefined)
    if (done) return done
    throw failure
  }
}
