import { useSyncExternalStore } from 'react'
import { createListeners } from '@/Platform/listeners'

let number = 0
const listeners = createListeners()

/**
 * Numbers the sessions of this run. A refresh, a replay or a rejected call that began in an
 * earlier session must not touch the present one, so such work compares the number it began with.
 */
export const sessionNumber = (): number => number

/**
 * For work that takes a while before it calls the server: raises when the session in which it began
 * is over, since the call would go out as the next person's.
 */
export function expectSession(began: number): void {
  if (began !== number) throw new Error('The session in which this began is over.')
}

export function endSession(): void {
  number += 1
  listeners.notify()
}

export const useSessionNumber = (): number => useSyncExternalStore(listeners.add, sessionNumber)
