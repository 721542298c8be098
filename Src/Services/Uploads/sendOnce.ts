import { isRefusal } from '@/Core/Network'
import { emptyIfNotFound } from '@/Services/emptyIfNotFound'
import { cameSince } from '@/Services/idempotentCreate'
import { expectRunning, isOffline, pause, untilOnline } from './untilOnline'
import type { UploadTaskContext } from './uploadTask.types'

/** The wait after a failure before looking for the result: the server may still be busy. */
const LATE_MS = 3000

interface SendOnce<T> {
  send(): Promise<T>
  /** Lists the server's things of this kind, newest first. The latest ones are enough. */
  list(): Promise<T[]>
  keyOf(thing: T): string
  /** Whether `thing` may be what was sent: the person may also publish from another phone. */
  matches?(thing: T): boolean
}

/**
 * Creates something for an upload task without duplicates. The task stores what existed before its
 * first try. If a response is lost, it looks for a new match that no other task has claimed.
 */
export async function sendOnce<T>(run: UploadTaskContext, kind: SendOnce<T>): Promise<T> {
  const { signal } = run
  const { send, keyOf, matches = () => true } = kind
  const list = () => kind.list().catch(emptyIfNotFound)
  const own = (thing: T) => {
    run.claim(keyOf(thing))
    return thing
  }
  /** The oldest new match: later ones probably come from other tasks or phones. */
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
        // A refused `send` created nothing: forget `former`. Keep it if only `list` was refused, as
        // an earlier try may have worked.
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
