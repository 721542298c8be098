import { isRefusal } from '@/Core/Network'
import { expectRunning, isOffline, pause, untilOnline } from './untilOnline'
import type { UploadTaskContext } from './uploadTask.types'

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
export async function sendOnce<T>(run: UploadTaskContext, { send, find }: SendOnce<T>): Promise<T> {
  const { signal } = run
  for (;;) {
    await untilOnline(signal, () => run.report({ text: 'waitingForNetwork' }))
    expectRunning(signal)
    const earlier = run.recall<number>(SENT_AT)
    let hasSent = false
    try {
      const created = earlier === undefined ? undefined : await find(earlier)
      if (created) return created
      run.remember(SENT_AT, Date.now())
      hasSent = true
      return await send()
    } catch (failure) {
      if (isRefusal(failure)) {
        // Who may not look knows nothing of what was sent before.
        if (hasSent) run.remember(SENT_AT, undefined)
        throw failure
      }
      await pause(LATE_MS, signal)
      if (signal.aborted) throw failure
      if (await isOffline()) continue
      const done = await find(run.recall<number>(SENT_AT) ?? Date.now()).catch(() => undefined)
      if (done) return done
      throw failure
    }
  }
}
