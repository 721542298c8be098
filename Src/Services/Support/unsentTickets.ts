import { useSyncExternalStore } from 'react'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { createDraftStore } from '@/Core/Storage/unsent'
import type { Id } from '@/Core/types'
import type { FilePart } from '@/Platform/files/files.types'
import { createListeners } from '@/Platform/listeners'
import { sameText } from '@/Services/idempotentCreate'
import type { SupportTicket } from './tickets'

export interface TicketAttachment extends FilePart {
  /** Of a video, in seconds. */
  duration?: number
}

/** A ticket that is being written. */
export interface TicketDraft {
  tag: string
  description: string
  photos: TicketAttachment[]
  video?: TicketAttachment
  /** The tickets there were before it went out for the first time without a clear answer. */
  former?: Id[]
}

/**
 * What is written to the team: tickets by their occasion, since what somebody wrote about a fault is
 * not sent to have the account deleted, and notes by their ticket.
 */
export const ticketDrafts = createDraftStore('support')

export const filesOf = ({ photos, video }: TicketDraft): TicketAttachment[] =>
  video ? [...photos, video] : photos

/** The occasion of a ticket that no other screen sends people to write. */
export const GENERAL = 'GENERAL'

/** A topic alone is no loss. */
export const isTicketBegun = (draft: TicketDraft): boolean =>
  Boolean(draft.description.trim() || filesOf(draft).length || draft.former)

export const readTicketDraft = (occasion: string): TicketDraft | undefined =>
  ticketDrafts.read(occasion) as TicketDraft | undefined

export const keepTicketDraft = (occasion: string, draft?: TicketDraft): void =>
  ticketDrafts.keep(occasion, draft)

const noteAt = (ticket: Id) => `note ${ticket}`

export const readTicketNote = (ticket: Id): string =>
  String(ticketDrafts.read(noteAt(ticket)) ?? '')

export const keepTicketNote = (ticket: Id, text: string): void =>
  ticketDrafts.keep(noteAt(ticket), text)

export const useTicketNote = (ticket: Id): string =>
  useSyncExternalStore(ticketDrafts.subscribe, () => readTicketNote(ticket))

/** How many percent of a ticket have gone out, also when its form was left. */
const sending = new Map<string, number>()
const listeners = createListeners()
onSignOut('clear', () => sending.clear())

export function markSending(occasion: string, percent?: number): void {
  if (sending.get(occasion) === percent) return
  if (percent === undefined) sending.delete(occasion)
  else sending.set(occasion, percent)
  listeners.notify()
}

export const usePercentSent = (occasion: string): number | undefined =>
  useSyncExternalStore(listeners.add, () => sending.get(occasion))

/**
 * What was being written to a ticket that has been closed meanwhile goes along into a new one, below
 * what may stand there already. Gives whether there was any.
 */
export function passOnNotes(closed: readonly SupportTicket[]): boolean {
  let isAny = false
  for (const { id, tag, notes } of closed) {
    const text = readTicketNote(id).trim()
    // A draft that is on its way is forgotten as soon as it has arrived.
    if (!text || sending.has(GENERAL)) continue
    const last = notes.filter(({ isStaff }) => !isStaff).at(-1)
    if (!last || !sameText(last.message, text)) {
      const draft = readTicketDraft(GENERAL)
      const description = [draft?.description.trimEnd(), text].filter(Boolean).join('\n\n')
      keepTicketDraft(GENERAL, { tag, photos: [], ...draft, description })
      isAny = true
    }
    keepTicketNote(id, '')
  }
  return isAny
}
