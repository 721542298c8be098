/** Those who want to hear of something. */
export interface Listeners<T> {
  /** The listener hears of everything until the answer is called. */
  add(listener: (news: T) => void): () => void
  /** One that fails does not keep the others from hearing of it. */
  notify(news: T): void
  isEmpty(): boolean
}

export function createListeners<T = void>(): Listeners<T> {
  const listeners = new Set<(news: T) => void>()
  return {
    add(listener) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    notify(news) {
      // A copy, since who hears of it may leave or bring others.
      for (const listener of [...listeners]) {
        try {
          listener(news)
        } catch (error) {
          console.error('One of those who were told has failed:', error)
        }
      }
    },
    isEmpty: () => listeners.size === 0,
  }
}
