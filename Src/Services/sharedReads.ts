import { useEffect, useSyncExternalStore } from 'react'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { useHasSession } from '@/Core/Session/token'
import { createListeners, type Listeners } from '@/Platform/listeners'

const FRESH_MS = 30_000

interface Entry<Value> {
  value: Value
  readAt: number
  /** Reads are numbered. `begun`: the last one started. `from`: the one that gave `value`, or 0. */
  begun: number
  from: number
  /** Reads up to this number started before the last `invalidate`: their results are stale. */
  outdated: number
  underWay?: Promise<Value>
  /** Local changes, each with the number of reads that had started before it. */
  changes: { after: number; change: (value: Value) => Value }[]
}

/**
 * A cache for values that many components on a screen read at once: they share one request, and its
 * result is fresh for 30 seconds. Local changes are reapplied to the results of reads that started
 * before them. `nothing` is the value until the first result is there.
 */
export function sharedReads<Value>(read: (name: string) => Promise<Value>, nothing: Value) {
  const entries = new Map<string, Entry<Value>>()
  const watchers = new Map<string, Listeners<void>>()
  const notify = (name: string) => watchers.get(name)?.notify()
  const entryOf = (name: string): Entry<Value> => {
    const entry = entries.get(name) ?? {
      value: nothing,
      readAt: 0,
      begun: 0,
      from: 0,
      outdated: 0,
      changes: [],
    }
    entries.set(name, entry)
    return entry
  }

  onSignOut('clear', () => {
    const names = [...entries.keys()]
    entries.clear()
    for (const name of names) notify(name)
  })

  async function start(name: string, entry: Entry<Value>): Promise<Value> {
    entry.begun += 1
    const number = entry.begun
    const session = sessionNumber()
    const response = await read(name)
    if (session !== sessionNumber()) throw new Error('Signed out before this was read')
    if (number < entry.from) return entry.value
    entry.changes = entry.changes.filter(({ after }) => after >= number)
    entry.value = entry.changes.reduce<Value>((value, { change }) => change(value), response)
    entry.from = number
    entry.readAt = number > entry.outdated ? Date.now() : 0
    notify(name)
    return entry.value
  }

  /** `anew`: sends a new request even if the cached value is fresh or a read is in flight. */
  function load(name: string, { anew = false } = {}): Promise<Value> {
    const entry = entryOf(name)
    const isFresh = Date.now() - entry.readAt < FRESH_MS
    if (!anew && isFresh) return Promise.resolve(entry.value)
    if (!anew && entry.underWay) return entry.underWay
    const underWay = start(name, entry).finally(() => {
      if (entry.underWay === underWay) entry.underWay = undefined
    })
    entry.underWay = underWay
    return underWay
  }

  const refresh = (how = {}) => {
    for (const name of watchers.keys()) load(name, how).catch(() => {})
  }

  return {
    load,
    /** The cached value, however old. */
    now: (name: string): Value => entries.get(name)?.value ?? nothing,
    wasRead: (name: string): boolean => Boolean(entries.get(name)?.from),
    /**
     * Applies a local change. `change` may run again, on the result of a read that started earlier.
     */
    change(name: string, change: (value: Value) => Value) {
      const entry = entryOf(name)
      entry.changes.push({ after: entry.begun, change })
      entry.value = change(entry.value)
      notify(name)
    },
    subscribe(name: string, listener: () => void): () => void {
      const own = watchers.get(name) ?? createListeners()
      watchers.set(name, own)
      const end = own.add(listener)
      return () => {
        end()
        if (own.isEmpty()) watchers.delete(name)
      }
    },
    /** Reloads the values that components subscribe to, unless they are fresh. */
    refresh: () => refresh(),
    /** Marks all values as stale, reads in flight included, and reloads those with subscribers. */
    invalidate() {
      for (const entry of entries.values()) {
        entry.readAt = 0
        entry.outdated = entry.begun
      }
      refresh({ anew: true })
    },
  }
}

type SharedReads<Value> = ReturnType<typeof sharedReads<Value>>

const nothingToHear = () => {}

/** Subscribes to a part of a value, and loads it if needed. `name` null: loads nothing. */
export function useSharedRead<Value, Part>(
  reads: SharedReads<Value>,
  name: string | null,
  select: (value: Value) => Part,
): Part | undefined {
  const hasSession = useHasSession()
  const wanted = hasSession ? name : null
  useEffect(() => {
    if (wanted === null) return
    reads.load(wanted).catch((error) => console.warn('Could not load what a card shows:', error))
  }, [reads, wanted])
  const now = () => (wanted === null ? undefined : select(reads.now(wanted)))
  return useSyncExternalStore(
    (listener) => (wanted === null ? nothingToHear : reads.subscribe(wanted, listener)),
    now,
    now,
  )
}
