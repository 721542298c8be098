import type { Store } from './stores.types'

interface RawStore {
  get(key: string): string | undefined
  /** Throws when the storage is full. */
  set(key: string, text: string): void
  remove(key: string): void
  keys(): string[]
  /** Compacts the file: until then, removed values still take space and can be read from it. */
  trim?(): void
}

let freeSpace: (() => void) | undefined
let isFreeingSpace = false

/**
 * Sets what to do when a write fails, usually because the storage is full: `drop` deletes data that
 * can be fetched again, then the write is retried once.
 */
export function onStorageFull(drop: () => void): void {
  freeSpace = drop
}

export function writeFreeingSpace(write: () => void): void {
  try {
    write()
  } catch (error) {
    if (!freeSpace || isFreeingSpace) throw error
    isFreeingSpace = true
    try {
      freeSpace()
    } finally {
      isFreeingSpace = false
    }
    write()
  }
}

/** Creates a store. `open` is called when the store is first used. */
export function openStore(open: () => RawStore): Store {
  let rawStore: RawStore | undefined
  const getRaw = () => {
    rawStore ??= open()
    return rawStore
  }
  const listeners = new Map<string, Set<() => void>>()
  const notify = (key: string) => {
    for (const listener of [...(listeners.get(key) ?? [])]) listener()
  }
  const remove = (key: string) => {
    getRaw().remove(key)
    notify(key)
  }
  return {
    get: (key) => getRaw().get(key),
    set(key, text) {
      writeFreeingSpace(() => getRaw().set(key, text))
      notify(key)
    },
    remove,
    keys: () => getRaw().keys(),
    clear(matches = () => true) {
      for (const key of getRaw().keys()) if (matches(key)) remove(key)
      getRaw().trim?.()
    },
    trim: () => getRaw().trim?.(),
    onChange(key, listener) {
      const keyListeners = listeners.get(key) ?? new Set()
      listeners.set(key, keyListeners.add(listener))
      return () => {
        keyListeners.delete(listener)
      }
    },
  }
}
