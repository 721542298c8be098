import { AsyncLocalStorage } from 'node:async_hooks'

const holding = new AsyncLocalStorage<{ delayMs: number }>()

/** Runs a call, but stores its new records and sends its socket events only after `delayMs`. */
export const runHeld = <T>(delayMs: number, run: () => T): T => holding.run({ delayMs }, run)

/** Runs something whose records and events are not delayed, even within a held call. */
export const runNow = <T>(run: () => T): T => holding.exit(run)

/** Runs `action` at once or, within `runHeld`, after its delay. */
export function storeOrHold(action: () => void) {
  const held = holding.getStore()
  if (held) setTimeout(() => runNow(action), held.delayMs).unref()
  else action()
}
