import { useSyncExternalStore } from 'react'
import { createListeners } from '@/Platform/listeners'

let currentNumber = 0
const listeners = createListeners()

/**
 * The number of the current session, counted from the app's start. Async work compares it with the
 * number at its beginning, so that a call from an earlier session never affects the current one.
 */
export const sessionNumber = (): number => currentNumber

/**
 * Throws if this session is over. Call it between slow work and a request: otherwise the
 * request could be sent as the next person.
 */
export function throwIfSessionEnded(session: number): void {
  if (session !== currentNumber) throw new Error('The session in which this began is over.')
}

export function endSession(): void {
  currentNumber += 1
  listeners.notify()
}

export const useSessionNumber = (): number => useSyncExternalStore(listeners.add, sessionNumber)
