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

let makeRoom: (() => void) | undefined
let makingRoom = false

/**
 * Sets what to do when a write fails, usually because the storage is full: `drop` deletes data that
 * can be fetched again, then the write is retried once.
 */
export function whenFull(drop: () => void): void {
  makeRoom = drop
}

export function writeOrMakeRoom(write: () => void): void {
  try {
    write()
  } catch (error) {
    if (!makeRoom || makingRoom) throw error
    makingRoom = true
    try {
      makeRoom()
    } finally {
      makingRoom = false
    }
    write()
  }
}

/** Creates a store. `open` is called when the store is first used. */
export function openStore(open: () => RawStore): Store {
  let opened: RawStore | undefined
  const raw = () => {
    opened ??= open()
    return opened
  }
  const listeners = new Map<string, Set<() => void>>()
  const notify = (key: string) => {
    for (const listener of [...(listeners.get(key) ?? [])]) listener()
  }
  const remove = (key: string) => {
    raw().remove(key)
    notify(key)
  }
  return {
    get: (key) => raw().get(key),
    set(key, text) {
      writeOrMakeRoom(() => raw().set(key, text))
      notify(key)
    },
    remove,
    keys: () => raw().keys(),
    clear(isMeant = () => true) {
      for (const key of raw().keys()) if (isMeant(key)) remove(key)
      raw().trim?.()
    },
    trim: () => raw().trim?.(),
    onChange(key, listener) {
      const ofKey = listeners.get(key) ?? new Set()
      listeners.set(key, ofKey.add(listener))
      return () => {
        ofKey.delete(listener)
      }
    },
  }
}
