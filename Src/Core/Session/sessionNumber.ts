import { useSyncExternalStore } from 'react'
import { createListeners } from '@/Platform/listeners'

let number = 0
const listeners = createListeners()

/**
 * Numbers the sessions of this run. A refresh, a replay or a rejected call that began in an
 * earlier session must not touch the present one, so such work compares the number it began with.
 */
export const sessionNumber = (): number => number

export function endSession(): void {
  number += 1
  listeners.tell()
}

export const useSessionNumber = (): number => useSyncExternalStore(listeners.add, sessionNumber)
