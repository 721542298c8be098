import type { Store } from './stores.types'

interface RawStore {
  get(key: string): string | undefined
  /** Throws when there is no room. */
  set(key: string, text: string): void
  remove(key: string): void
  keys(): string[]
  /** Gives the phone the room of what was removed, which can be read there until then. */
  trim?(): void
}

let makeRoom: (() => void) | undefined
let makingRoom = false

/** `drop` removes what can be fetched again; the write that found no room is then tried once more. */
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

/** `open` runs at the first use. */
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
