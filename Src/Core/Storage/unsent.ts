import { type AnyRecord, isRecord } from '@/Core/records'
import { ownId } from '@/Core/Session/ownId'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { createListeners } from '@/Platform/listeners'
import { phoneStorage } from '@/Platform/stores/stores'

/**
 * What somebody wrote or recorded and nobody has received. It lies beside the caches, which a session that ends
 * takes along: who has to sign in again finds it where it was, also when others used the phone meanwhile.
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

/** So long somebody else's things take up room on a phone to which they do not come back. */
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

/** False: the phone has no room, and a closed app would lose it. */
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

/** What this person has left; nothing of anybody else's. */
export const readUnsent = (kind: Kind, person: string): AnyRecord =>
  read(kind).find((entry) => entry.person === person)?.unsent ?? {}

/** Whether there is anything of this person's that signing out would delete. */
export const hasUnsent = (person: string): boolean =>
  KINDS.some((kind) => Object.keys(readUnsent(kind, person)).length > 0)

let isLeaving = false

/** False: it is not stored, and a closed app would lose it. */
export function keepUnsent(kind: Kind, person: string, unsent: object): boolean {
  // After a sign-out nobody is there whose it could be.
  if (isLeaving || !person) return true
  const own = { person, unsent: unsent as AnyRecord, at: Date.now() }
  const others = ofOthers(kind, person)
  return write(kind, Object.keys(unsent).length ? [own, ...others] : others)
}

/** The files that a value names, however deep. */
export const filesIn = (value: unknown): string[] => {
  if (typeof value === 'string') return value.startsWith('file:') ? [value] : []
  return value && typeof value === 'object' ? Object.values(value).flatMap(filesIn) : []
}

/** The files that belong to it, whoever's it is. */
export const filesOfUnsent = (): string[] =>
  KINDS.flatMap((kind) => read(kind).flatMap(({ unsent }) => filesIn(unsent)))

/** What is written in many places at a time, such as under posts, by the place. */
export function createDraftStore(kind: Kind) {
  /** `trifles`: places of which nothing outlives the app. */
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
  /** Nothing: there is no more to keep. `isLoss`: it is worth being there after the app was closed. */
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
     * What there was on the server before a try that nobody has answered clearly. All forms of a place
     * have the same one, by which they know of each other.
     */
    memoryAt: (place: string) => {
      memories[place] ??= makeMemory(place)
      return memories[place]
    },
  }
}

export type UnsentPlaces = ReturnType<typeof createDraftStore>

// Who signs out leaves nothing behind, whatever still changes until they are gone.
onSignOut('send', () => {
  isLeaving = true
  for (const kind of KINDS) write(kind, ofOthers(kind, ownId()))
  phoneStorage.trim()
})
onSignOut('clear', () => {
  isLeaving = false
})
