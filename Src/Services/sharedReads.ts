import { useEffect, useSyncExternalStore } from 'react'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { useHasSession } from '@/Core/Session/token'
import { createListeners, type Listeners } from '@/Platform/listeners'

const FRESH_MS = 30_000

interface Entry<Value> {
  value: Value
  readAt: number
  /** How many reads have begun, and the number of the one that `value` is from; 0: from none. */
  begun: number
  from: number
  /** Up to this number they began before something happened, and may not know of it. */
  outdated: number
  underWay?: Promise<Value>
  /** What the person did since, with the number of reads that had begun by then. */
  changes: { after: number; change: (value: Value) => Value }[]
}

/**
 * Answers of the server that many parts of the screen ask for at once: they share one call, and what
 * it brought serves them for half a minute. What the person changes meanwhile outlasts every read that
 * began before. `nothing` is what stands for a value until the first one has come.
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

  /** `anew`: also when what is there is fresh. */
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
    /** What is known of it now, however old. */
    now: (name: string): Value => entries.get(name)?.value ?? nothing,
    wasRead: (name: string): boolean => Boolean(entries.get(name)?.from),
    /** What the person did; `change` may be made again on what a late answer brings. */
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
    /** Reads what is on the screen, unless it is fresh; the rest when somebody asks for it. */
    refresh: () => refresh(),
    /** Something has happened: nothing is fresh any more, not even what is under way. */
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

/** A part of it, as it changes. It is read when somebody first shows it; null: nothing is wanted. */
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
