import { type AnyRecord, isRecord } from '@/Core/records'
import { ownId } from '@/Core/Session/ownId'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { createListeners } from '@/Platform/listeners'
import { phoneStorage } from '@/Platform/stores/stores'

/**
 * Drafts and everything else not sent yet, per person. Stored outside the cache, which is cleared
 * when a session ends: if the server ended it, the person finds the drafts again after signing in,
 * even if others used the phone meanwhile.
 */
const STORED_AS = {
  messages: 'unsentMessages',
  drafts: 'messageDrafts',
  comments: 'commentDrafts',
  posts: 'postDrafts',
  clip: 'keptClip',
  support: 'unsentTickets',
  ads: 'adDrafts',
  contests: 'contestDrafts',
  pages: 'pageDrafts',
  profiles: 'profileDrafts',
  uploads: 'uploads',
} as const

type Kind = keyof typeof STORED_AS

const KINDS = Object.keys(STORED_AS) as Kind[]

interface Entry {
  person: string
  unsent: AnyRecord
  /** When it was last changed. */
  at: number
}

/** How long other users' drafts are kept on this phone after their last change. */
const KEPT_MS = 60 * 86_400_000

const isEntry = (value: unknown): value is Entry =>
  isRecord(value) && typeof value.person === 'string' && isRecord(value.unsent)

function read(kind: Kind): Entry[] {
  try {
    const stored: unknown = JSON.parse(phoneStorage.get(STORED_AS[kind]) ?? '[]')
    return Array.isArray(stored) ? stored.filter(isEntry) : []
  } catch (error) {
    console.warn('What was not sent could not be read', error)
    return []
  }
}

/** Returns false if it fails, as with a full storage: the change is lost when the app closes. */
function write(kind: Kind, entries: Entry[]): boolean {
  try {
    if (entries.length) phoneStorage.set(STORED_AS[kind], JSON.stringify(entries))
    else phoneStorage.remove(STORED_AS[kind])
    return true
  } catch (error) {
    console.warn('What was not sent could not be stored', error)
    return false
  }
}

const ofOthers = (kind: Kind, person: string): Entry[] =>
  read(kind).filter((entry) => entry.person !== person && entry.at > Date.now() - KEPT_MS)

/** What this user has not sent yet; an empty record if there is nothing. */
export const readUnsent = (kind: Kind, person: string): AnyRecord =>
  read(kind).find((entry) => entry.person === person)?.unsent ?? {}

/** Whether this user has anything unsent, which signing out would delete. */
export const hasUnsent = (person: string): boolean =>
  KINDS.some((kind) => Object.keys(readUnsent(kind, person)).length > 0)

let isLeaving = false

/** Replaces the user's unsent data. False if that fails: the change is lost when the app closes. */
export function keepUnsent(kind: Kind, person: string, unsent: object): boolean {
  // Store nothing for guests, or during a sign-out, which has just deleted the person's drafts.
  if (isLeaving || !person) return true
  const own = { person, unsent: unsent as AnyRecord, at: Date.now() }
  const others = ofOthers(kind, person)
  return write(kind, Object.keys(unsent).length ? [own, ...others] : others)
}

/** All local files ("file:…") that a value contains, at any depth. */
export const filesIn = (value: unknown): string[] => {
  if (typeof value === 'string') return value.startsWith('file:') ? [value] : []
  return value && typeof value === 'object' ? Object.values(value).flatMap(filesIn) : []
}

/** The files of everything unsent, of all users of this phone. */
export const filesOfUnsent = (): string[] =>
  KINDS.flatMap((kind) => read(kind).flatMap(({ unsent }) => filesIn(unsent)))

/** A store with one draft per place, such as the comment begun under each post. */
export function createDraftStore(kind: Kind) {
  /** `trifles`: the places whose drafts are kept in memory only. */
  let held: { person: string; all: AnyRecord; trifles: readonly string[] } | undefined
  const listeners = createListeners()
  onSignOut('clear', () => {
    held = undefined
    listeners.notify()
  })
  const latest = () => {
    const person = ownId()
    if (held?.person !== person) held = { person, all: readUnsent(kind, person), trifles: [] }
    return held
  }
  const read = (place: string): unknown => latest().all[place]
  /** An empty `written` deletes the draft. `isLoss` false: keeps it in memory only. */
  const keep = (place: string, written: unknown, isLoss = true) => {
    const { person, all, trifles: former } = latest()
    const { [place]: _former, ...others } = all
    const next = written ? { ...others, [place]: written } : others
    const trifles = former.filter((other) => other !== place)
    if (!isLoss) trifles.push(place)
    held = { person, all: next, trifles }
    const lasting = Object.entries(next).filter(([name]) => !trifles.includes(name))
    keepUnsent(kind, person, Object.fromEntries(lasting))
    listeners.notify()
  }
  const makeMemory = (place: string) => ({
    read: () => read(place) as (string | number)[] | undefined,
    write: (keys?: readonly (string | number)[]) => keep(place, keys),
  })
  const memories: Record<string, ReturnType<typeof makeMemory>> = {}
  return {
    read,
    keep,
    subscribe: listeners.add,
    /**
     * The `memory` option for `idempotentCreate`: what existed on the server before a try with an
     * unknown outcome. All forms of a place get the same object, so they share one queue of calls.
     */
    memoryAt: (place: string) => {
      memories[place] ??= makeMemory(place)
      return memories[place]
    },
  }
}

export type UnsentPlaces = ReturnType<typeof createDraftStore>

// Signing out deletes the user's drafts. Until it is done, `isLeaving` prevents storing new ones.
onSignOut('send', () => {
  isLeaving = true
  for (const kind of KINDS) write(kind, ofOthers(kind, ownId()))
  phoneStorage.trim()
})
onSignOut('clear', () => {
  isLeaving = false
})
