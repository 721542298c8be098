import { useEffect, useSyncExternalStore } from 'react'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { useHasSession } from '@/Core/Session/token'
import { createListeners, type Listeners } from '@/Platform/listeners'

const CACHE_MS = 30_000

interface Entry<Value> {
  value: Value
  loadedAt: number
  /** Reads are numbered. The last one that started, and the one that gave `value`, or 0. */
  latestReadNumber: number
  valueReadNumber: number
  /** Reads up to this number started before the last `invalidate`: their results are stale. */
  lastStaleReadNumber: number
  inFlight?: Promise<Value>
  /** Local changes, each with the latest read number when it was made. */
  changes: { afterReadNumber: number; change: (value: Value) => Value }[]
}

/**
 * A cache for values that many components on a screen read at once: they share one request, and its
 * result is fresh for 30 seconds. Local changes are reapplied to the results of reads that started
 * before them. `emptyValue` is the value until the first result is there.
 */
export function createSharedCache<Value>(
  fetchValue: (key: string) => Promise<Value>,
  emptyValue: Value,
) {
  const entries = new Map<string, Entry<Value>>()
  const listenersByKey = new Map<string, Listeners<void>>()
  const notify = (key: string) => listenersByKey.get(key)?.notify()
  const getEntry = (key: string): Entry<Value> => {
    const entry = entries.get(key) ?? {
      value: emptyValue,
      loadedAt: 0,
      latestReadNumber: 0,
      valueReadNumber: 0,
      lastStaleReadNumber: 0,
      changes: [],
    }
    entries.set(key, entry)
    return entry
  }

  onSignOut('clear', () => {
    const keys = [...entries.keys()]
    entries.clear()
    for (const key of keys) notify(key)
  })

  /**
   * Loads a value. The response lacks local changes made since the request: they are applied again.
   * If a later read was faster, its value stays.
   */
  async function startRead(key: string, entry: Entry<Value>): Promise<Value> {
    entry.latestReadNumber += 1
    const readNumber = entry.latestReadNumber
    const session = sessionNumber()
    const response = await fetchValue(key)
    if (session !== sessionNumber()) throw new Error('Signed out before this was read')
    if (readNumber < entry.valueReadNumber) return entry.value
    entry.changes = entry.changes.filter(({ afterReadNumber }) => afterReadNumber >= readNumber)
    entry.value = entry.changes.reduce<Value>((value, { change }) => change(value), response)
    entry.valueReadNumber = readNumber
    entry.loadedAt = readNumber > entry.lastStaleReadNumber ? Date.now() : 0
    notify(key)
    return entry.value
  }

  /** `anew`: sends a new request even if the cached value is fresh or a read is in flight. */
  function load(key: string, { anew = false } = {}): Promise<Value> {
    const entry = getEntry(key)
    const isFresh = Date.now() - entry.loadedAt < CACHE_MS
    if (!anew && isFresh) return Promise.resolve(entry.value)
    if (!anew && entry.inFlight) return entry.inFlight
    const reading = startRead(key, entry).finally(() => {
      if (entry.inFlight === reading) entry.inFlight = undefined
    })
    entry.inFlight = reading
    return reading
  }

  const refresh = (options = {}) => {
    for (const key of listenersByKey.keys()) load(key, options).catch(() => {})
  }

  return {
    load,
    /** The cached value, however old. */
    get: (key: string): Value => entries.get(key)?.value ?? emptyValue,
    isLoaded: (key: string): boolean => Boolean(entries.get(key)?.valueReadNumber),
    /**
     * Applies a local change. `change` may run again, on the result of a read that started earlier.
     */
    update(key: string, change: (value: Value) => Value) {
      const entry = getEntry(key)
      entry.changes.push({ afterReadNumber: entry.latestReadNumber, change })
      entry.value = change(entry.value)
      notify(key)
    },
    subscribe(key: string, listener: () => void): () => void {
      const listeners = listenersByKey.get(key) ?? createListeners()
      listenersByKey.set(key, listeners)
      const unsubscribe = listeners.add(listener)
      return () => {
        unsubscribe()
        if (listeners.isEmpty()) listenersByKey.delete(key)
      }
    },
    /** Reloads the values that components subscribe to, unless they are fresh. */
    refresh: () => refresh(),
    /** Marks all values as stale, reads in flight included, and reloads those with subscribers. */
    invalidate() {
      for (const entry of entries.values()) {
        entry.loadedAt = 0
        entry.lastStaleReadNumber = entry.latestReadNumber
      }
      refresh({ anew: true })
    },
  }
}

type SharedCache<Value> = ReturnType<typeof createSharedCache<Value>>

const doNothing = () => {}

/** Subscribes to a part of a value, and loads it if needed. `key` null: loads nothing. */
export function useSharedCache<Value, Part>(
  cache: SharedCache<Value>,
  key: string | null,
  select: (value: Value) => Part,
): Part | undefined {
  const hasSession = useHasSession()
  const activeKey = hasSession ? key : null
  useEffect(() => {
    if (activeKey === null) return
    cache.load(activeKey).catch((error) => console.warn('Could not load what a card shows:', error))
  }, [cache, activeKey])
  const getSelected = () => (activeKey === null ? undefined : select(cache.get(activeKey)))
  return useSyncExternalStore(
    (listener) => (activeKey === null ? doNothing : cache.subscribe(activeKey, listener)),
    getSelected,
    getSelected,
  )
}
