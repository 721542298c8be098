import { isRefusal } from '@/Core/Network'
import { emptyIfNotFound } from '@/Services/emptyIfNotFound'
import { cameSince } from '@/Services/idempotentCreate'
import { expectRunning, isOffline, pause, untilOnline } from './untilOnline'
import type { UploadTaskContext } from './uploadTask.types'

/** A server that answers late may still be at work. */
const LATE_MS = 3000

interface SendOnce<T> {
  send(): Promise<T>
  /** What there is of this kind, or the latest of it, the newest first. */
  list(): Promise<T[]>
  keyOf(thing: T): string
  /** Whether it can be what was sent: another phone of the person may publish as well. */
  matches?(thing: T): boolean
}

/**
 * For the call of a task that creates something. An answer can get lost after the work was done, so
 * the task notes what there was before. What has come since, and no other task has made, is its own.
 */
export async function sendOnce<T>(run: UploadTaskContext, kind: SendOnce<T>): Promise<T> {
  const { signal } = run
  const { send, keyOf, matches = () => true } = kind
  const list = () => kind.list().catch(emptyIfNotFound)
  const own = (thing: T) => {
    run.claim(keyOf(thing))
    return thing
  }
  /** The oldest: what this task was first to send was first to arrive. */
  const newIn = (things: T[]) => cameSince(run.former(), things, keyOf).findLast(matches)
  for (;;) {
    await untilOnline(signal, () => run.report({ text: 'waitingForNetwork' }))
    expectRunning(signal)
    let hasSent = false
    try {
      const present = await list()
      const created = newIn(present)
      if (created) return own(created)
      if (!run.former()) run.noteFormer(present.map(keyOf))
      hasSent = true
      return own(await send())
    } catch (failure) {
      if (isRefusal(failure)) {
        // Who may not look knows nothing of what was sent before.
        if (hasSent) run.noteFormer(undefined)
        throw failure
      }
      await pause(LATE_MS, signal)
      if (signal.aborted) throw failure
      if (await isOffline()) continue
      const done = newIn(await list().catch(() => []))
      if (done) return own(done)
      throw failure
    }
  }
}
