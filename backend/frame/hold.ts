import { AsyncLocalStorage } from 'node:async_hooks'

const holding = new AsyncLocalStorage<{ delayMs: number }>()

/** Runs a call whose new records and events reach everybody else only after a while. */
export const runHeld = <T>(delayMs: number, run: () => T): T => holding.run({ delayMs }, run)

/** Runs something that must not wait, also within a held call. */
export const runNow = <T>(run: () => T): T => holding.exit(run)

/** Does `action` now, or later when the running call is held. */
export function storeOrHold(action: () => void) {
  const held = holding.getStore()
  if (held) setTimeout(() => runNow(action), held.delayMs).unref()
  else action()
}
