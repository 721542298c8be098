/** The listeners of one event. */
export interface Listeners<T> {
  /** Adds a listener; the returned function removes it. */
  add(listener: (event: T) => void): () => void
  /** Calls every listener, even if one of them throws. */
  notify(event: T): void
  isEmpty(): boolean
}

export function createListeners<T = void>(): Listeners<T> {
  const listeners = new Set<(event: T) => void>()
  return {
    add(listener) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    notify(event) {
      // Loops over a copy, as listeners may add or remove others.
      for (const listener of [...listeners]) {
        try {
          listener(event)
        } catch (error) {
          console.error('One of those who were told has failed:', error)
        }
      }
    },
    isEmpty: () => listeners.size === 0,
  }
}
