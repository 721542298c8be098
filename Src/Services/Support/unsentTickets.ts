import { useSyncExternalStore } from 'react'
import { recordIn } from '@/Core/readers'
import { isRecord } from '@/Core/records'
import { ownId } from '@/Core/Session/ownId'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { keepUnsent, readUnsent } from '@/Core/Storage/unsent'
import type { Id } from '@/Core/types'
import { fileInfo } from '@/Platform/files/files'
import type { FilePart } from '@/Platform/files/files.types'
import { createListeners } from '@/Platform/listeners'

export interface TicketAttachment extends FilePart {
  /** Of a video, in seconds. */
  duration?: number
}

/** A ticket that is being written. It is there again after the app was closed. */
export interface TicketDraft {
  tag: string
  description: string
  photos: TicketAttachment[]
  video?: TicketAttachment
  /** The tickets there were before it went out for the first time without a clear answer. */
  former?: Id[]
}

interface Unsent {
  /** By the occasion: what somebody wrote about a fault is not sent to have the account deleted. */
  tickets: Readonly<Record<string, TicketDraft>>
  /** What is being written to the team, by the id of the ticket. */
  notes: Readonly<Record<string, string>>
  /** How many percent of a ticket have gone out, also when its form was left. */
  sending: Readonly<Record<string, number>>
}

const NOTHING: Unsent = { tickets: {}, notes: {}, sending: {} }

let unsent = NOTHING
let owner: string | null = null
const listeners = createListeners()

const isDraft = (stored: unknown): stored is TicketDraft =>
  isRecord(stored) && Array.isArray(stored.photos) && typeof stored.description === 'string'

export function readUnsentTickets(): Unsent {
  if (owner === ownId()) return unsent
  owner = ownId()
  const { tickets, notes } = readUnsent('support', owner)
  const kept = Object.entries(recordIn(tickets)).filter(([, draft]) => isDraft(draft))
  unsent = {
    tickets: Object.fromEntries(kept) as Unsent['tickets'],
    notes: recordIn(notes) as Unsent['notes'],
    sending: {},
  }
  return unsent
}

function change(fields: Partial<Unsent>): void {
  unsent = { ...readUnsentTickets(), ...fields }
  listeners.tell()
}

/** A topic alone is no loss. */
const isEmpty = ({ description, photos, video, former }: TicketDraft) =>
  !description.trim() && !photos.length && !video && !former

function save(): void {
  const { notes } = unsent
  const written = Object.entries(unsent.tickets).filter(([, draft]) => !isEmpty(draft))
  keepUnsent('support', ownId(), {
    ...(written.length > 0 && { tickets: Object.fromEntries(written) }),
    ...(Object.keys(notes).length > 0 && { notes }),
  })
}

const without = <Value>(all: Readonly<Record<string, Value>>, name: string) => {
  const { [name]: _gone, ...others } = all
  return others
}

export const readTicketDraft = (occasion: string): TicketDraft | undefined =>
  readUnsentTickets().tickets[occasion]

export function keepTicketDraft(occasion: string, draft?: TicketDraft): void {
  const others = without(readUnsentTickets().tickets, occasion)
  change({ tickets: draft ? { ...others, [occasion]: draft } : others })
  save()
}

export function keepTicketNote(ticket: Id, text: string): void {
  const others = without(readUnsentTickets().notes, String(ticket))
  change({ notes: text ? { ...others, [ticket]: text } : others })
  save()
}

export function markSending(occasion: string, percent?: number): void {
  const { sending } = readUnsentTickets()
  if (sending[occasion] === percent) return
  const others = without(sending, occasion)
  change({ sending: percent === undefined ? others : { ...others, [occasion]: percent } })
}

export const useUnsentTickets = (): Unsent => useSyncExternalStore(listeners.add, readUnsentTickets)

export const filesOf = ({ photos, video }: TicketDraft): TicketAttachment[] =>
  video ? [...photos, video] : photos

/** Makes the files of a draft ready after a start, and leaves out those that are gone. */
export async function findFilesOf(occasion: string): Promise<void> {
  const draft = readTicketDraft(occasion)
  for (const { uri } of draft ? filesOf(draft) : []) {
    if (await fileInfo(uri)) continue
    const latest = readTicketDraft(occasion)
    if (latest) keepTicketDraft(occasion, withoutFile(latest, uri))
  }
}

export const withoutFile = (draft: TicketDraft, uri: string): TicketDraft => ({
  ...draft,
  photos: draft.photos.filter((photo) => photo.uri !== uri),
  video: draft.video?.uri === uri ? undefined : draft.video,
})

onSignOut('clear', () => {
  owner = null
  unsent = NOTHING
})
