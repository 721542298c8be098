import { useSyncExternalStore } from 'react'

let number = 0
const listeners = new Set<() => void>()

/**
 * Numbers the sessions of this run. A refresh, a replay or a rejected call that began in an
 * earlier session must not touch the present one, so such work compares the number it began with.
 */
export const sessionNumber = (): number => number

export function endSession(): void {
  number += 1
  for (const listener of listeners) listener()
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export const useSessionNumber = (): number => useSyncExternalStore(subscribe, sessionNumber)
