import { AsyncLocalStorage } from 'node:async_hooks'

const holding = new AsyncLocalStorage<{ delayMs: number; alreadySeen: Set<unknown> }>()

/** Runs a call whose new records and events reach everybody else only after a while. */
export const runHeld = <T>(delayMs: number, run: () => T): T =>
  holding.run({ delayMs, alreadySeen: new Set() }, run)

/** Does `action` now, or later when the running call is held. */
export function storeOrHold(action: () => void) {
  const held = holding.getStore()
  if (held) setTimeout(() => holding.exit(action), held.delayMs).unref()
  else action()
}
