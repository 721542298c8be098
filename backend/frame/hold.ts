import { AsyncLocalStorage } from 'node:async_hooks'

const holdContext = new AsyncLocalStorage<{ delayMs: number }>()

/** Runs a call, but stores its new records and sends its socket events only after `delayMs`. */
export const runWithHold = <T>(delayMs: number, run: () => T): T =>
  holdContext.run({ delayMs }, run)

/** Runs something whose records and events are not delayed, even within a held call. */
export const runWithoutHold = <T>(run: () => T): T => holdContext.exit(run)

/** Runs `action` at once or, within `runWithHold`, after its delay. */
export function runOrHold(action: () => void) {
  const hold = holdContext.getStore()
  if (hold) setTimeout(() => runWithoutHold(action), hold.delayMs).unref()
  else action()
}
