import { AsyncLocalStorage } from 'node:async_hooks'

const delayContext = new AsyncLocalStorage<{ delayMs: number }>()

/** Runs a call, but stores its new records and sends its socket events only after `delayMs`. */
export const runWithDelayedEffects = <T>(delayMs: number, run: () => T): T =>
  delayContext.run({ delayMs }, run)

/** Runs something whose records and events are not delayed, even within a delayed call. */
export const runWithoutDelay = <T>(run: () => T): T => delayContext.exit(run)

/** Runs `action` at once or, within `runWithDelayedEffects`, after its delay. */
export function runAfterSimulatedDelay(action: () => void) {
  const context = delayContext.getStore()
  if (context) setTimeout(() => runWithoutDelay(action), context.delayMs).unref()
  else action()
}
