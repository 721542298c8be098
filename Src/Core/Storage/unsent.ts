import { type AnyRecord, isRecord } from '@/Core/records'
import { currentUserId } from '@/Core/Session/currentUserId'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { createListeners } from '@/Platform/listeners'
import { phoneStorage } from '@/Platform/stores/stores'

/**
 * Drafts and everything else not sent yet, per person. Stored outside the cache, which is cleared
 * when a session ends: if the server ended it, the person finds the drafts again after signing in,
 * even if others used the phone meanwhile.
 */
const STORAGE_KEYS = {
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

type Kind = keyof typeof STORAGE_KEYS

const KINDS = Object.keys(STORAGE_KEYS) as Kind[]

interface Entry {
  person: string
  unsent: AnyRecord
  /** When it was last changed. */
  at: number
}

/** How long other users' drafts are kept on this phone after their last change. */
const MAX_AGE_MS = 60 * 86_400_000

const isEntry = (value: unknown): value is Entry =>
  isRecord(value) && typeof value.person === 'string' && isRecord(value.unsent)

function read(kind: Kind): Entry[] {
  try {
    const stored: unknown = JSON.parse(phoneStorage.get(STORAGE_KEYS[kind]) ?? '[]')
    return Array.isArray(stored) ? stored.filter(isEntry) : []
  } catch (error) {
    console.warn('What was not sent could not be read', error)
    return []
  }
}

/** Returns false if it fails, as with a full storage: the change is lost when the app closes. */
function write(kind: Kind, entries: Entry[]): boolean {
  try {
    if (entries.length) phoneStorage.set(STORAGE_KEYS[kind], JSON.stringify(entries))
    else phoneStorage.remove(STORAGE_KEYS[kind])
    return true
  } catch (error) {
    console.warn('What was not sent could not be stored', error)
    return false
  }
}

const entriesOfOthers = (kind: Kind, userId: string): Entry[] =>
  read(kind).filter((entry) => entry.person !== userId && entry.at > Date.now() - MAX_AGE_MS)

/** What this user has not sent yet; an empty record if there is nothing. */
export const readUnsent = (kind: Kind, userId: string): AnyRecord =>
  read(kind).find((entry) => entry.person === userId)?.unsent ?? {}

/** Whether this user has anything unsent, which signing out would delete. */
export const hasUnsent = (userId: string): boolean =>
  KINDS.some((kind) => Object.keys(readUnsent(kind, userId)).length > 0)

let isLeaving = false

/** Replaces the user's unsent data. False if that fails: the change is lost when the app closes. */
export function storeUnsent(kind: Kind, userId: string, unsent: object): boolean {
  // Store nothing for guests, or during a sign-out, which has just deleted the person's drafts.
  if (isLeaving || !userId) return true
  const ownEntry = { person: userId, unsent: unsent as AnyRecord, at: Date.now() }
  const others = entriesOfOthers(kind, userId)
  return write(kind, Object.keys(unsent).length ? [ownEntry, ...others] : others)
}

/** All local files ("file:…") that a value contains, at any depth. */
export const findLocalFiles = (value: unknown): string[] => {
  if (typeof value === 'string') return value.startsWith('file:') ? [value] : []
  return value && typeof value === 'object' ? Object.values(value).flatMap(findLocalFiles) : []
}

/** The files of everything unsent, of all users of this phone. */
export const listUnsentFiles = (): string[] =>
  KINDS.flatMap((kind) => read(kind).flatMap(({ unsent }) => findLocalFiles(unsent)))

/** A store with one draft per key, such as the comment begun under each post. */
export function createDraftStore(kind: Kind) {
  /** `memoryOnlyKeys`: the keys of drafts that are not written to the storage. */
  let state: { userId: string; drafts: AnyRecord; memoryOnlyKeys: readonly string[] } | undefined
  const listeners = createListeners()
  onSignOut('clear', () => {
    state = undefined
    listeners.notify()
  })
  const currentState = () => {
    const userId = currentUserId()
    if (state?.userId !== userId)
      state = { userId, drafts: readUnsent(kind, userId), memoryOnlyKeys: [] }
    return state
  }
  const read = (key: string): unknown => currentState().drafts[key]
  /** An empty `draft` deletes the stored one. `isPersisted` false: keeps it in memory only. */
  const keep = (key: string, draft: unknown, isPersisted = true) => {
    const { userId, drafts, memoryOnlyKeys: previousMemoryOnlyKeys } = currentState()
    const { [key]: _replaced, ...others } = drafts
    const next = draft ? { ...others, [key]: draft } : others
    const memoryOnlyKeys = previousMemoryOnlyKeys.filter((other) => other !== key)
    if (!isPersisted) memoryOnlyKeys.push(key)
    state = { userId, drafts: next, memoryOnlyKeys }
    const persisted = Object.entries(next).filter(
      ([draftKey]) => !memoryOnlyKeys.includes(draftKey),
    )
    storeUnsent(kind, userId, Object.fromEntries(persisted))
    listeners.notify()
  }
  const createKeyStore = (key: string) => ({
    read: () => read(key) as (string | number)[] | undefined,
    write: (keys?: readonly (string | number)[]) => keep(key, keys),
  })
  const keyStores: Record<string, ReturnType<typeof createKeyStore>> = {}
  return {
    read,
    keep,
    subscribe: listeners.add,
    /**
     * The `previousKeyStore` for `idempotentCreate`: what existed on the server before a try with an
     * unknown outcome. All forms of a key get the same object, so they share one queue of calls.
     */
    keyStoreFor: (key: string) => {
      keyStores[key] ??= createKeyStore(key)
      return keyStores[key]
    },
  }
}

export type DraftStore = ReturnType<typeof createDraftStore>

// Signing out deletes the user's drafts. Until it is done, `isLeaving` prevents storing new ones.
onSignOut('send', () => {
  isLeaving = true
  for (const kind of KINDS) write(kind, entriesOfOthers(kind, currentUserId()))
  phoneStorage.trim()
})
onSignOut('clear', () => {
  isLeaving = false
})
